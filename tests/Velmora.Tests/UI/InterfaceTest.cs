/*
 * Builds an interface by hand for tests to open units on: the managers, a canvas and a UIManager
 * with its layers. Screens, windows and headers hang below the main canvas, while modals and
 * announcements hang beside it and so lie outside its CanvasGroup. Derived tests reach all this
 * through Manager and make their units with MakeUnit.
 */
using Velmora.Engine.Tests;
using Velmora.Engine.UI;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;

namespace Velmora.Tests.UI;

/// <summary>A test on the interface of a scene, which stands there with all its layers.</summary>
public abstract class InterfaceTest : EngineTest
{
    protected InterfaceTest()
    {
        Make<GameManager>("game");
        Make<GlobalSceneManager>("scenes").Enabled = false;
        Make<HXUIManager>("units");

        var root = new SceneObject("ui");
        // The root stays inactive until every layer is set, so that UIManager does not come to
        // life while they are still null.
        root.IsActive = false;
        Manager = root.AddComponent<UIManager>();
        Manager.MainCanvas = new SceneObject("canvas", root, isLayout: true).AddComponent<CanvasGroup>();
        Manager.ModalLayer = new SceneObject("modals", root, isLayout: true);
        Manager.AnnounceLayer = new SceneObject("announcements", root, isLayout: true);
        // This layer and the two after it take the canvas as their parent, so MainCanvas has to be
        // set before them.
        Manager.ScreenLayer = new SceneObject("screens", Manager.MainCanvas.SceneObject, isLayout: true);
        Manager.WindowLayer = new SceneObject("windows", Manager.MainCanvas.SceneObject, isLayout: true);
        Manager.HeaderLayer = new SceneObject("headers", Manager.MainCanvas.SceneObject, isLayout: true);
        root.IsActive = true;
    }

    protected UIManager Manager { get; }

    /// <summary>Makes a unit that no manager knows yet.</summary>
    protected static T MakeUnit<T>(SceneObject? layer = null)
        where T : HXUIBase, new() => new SceneObject(typeof(T).Name, layer, isLayout: true).AddComponent<T>();
}
