using System.Collections;

namespace Velmora.UI.Framework;

/// <summary>Makes units of the interface from templates, and opens them.</summary>
public sealed class HXUIManager : SingletonComponent<HXUIManager>
{
    /// <summary>What a loading dialog shows.</summary>
    public enum LoadingKind
    {
        Normal = 0,
        Gauge = 1,
        Title = 2,
    }

    /// <summary>Makes a unit from a template, and opens it if wished; none when there is no such template.</summary>
    public static HXUIBase? LoadUIBase(string path, SceneObject parent, UIParameters? parameters = null, bool initialize = true) =>
        Finish(TemplateManager.LoadTemplate(path, parent)?.GetComponent<HXUIBase>(), parameters, initialize);

    /// <summary>The same for a unit of a type, which is added to the template's first object if that has none.</summary>
    public static T? LoadUIBase<T>(string path, SceneObject? parent, UIParameters? parameters = null, bool initialize = true)
        where T : HXUIBase, new()
    {
        if (parent.Alive() is not { } place)
        {
            Log.Error("Error: HXUIBase.LoadUIBase - parent cant be null");
            return null;
        }

        return Finish(TemplateManager.LoadTemplate(path, place)?.GetOrAddComponent<T>(), parameters, initialize);
    }

    /// <summary>The same for a copy of an object.</summary>
    public static HXUIBase? LoadUIBase(SceneObject template, SceneObject parent, UIParameters? parameters = null, bool initialize = true) =>
        Finish(template.Clone(parent).GetComponent<HXUIBase>(), parameters, initialize);

    /// <summary>The same for a unit that exists already; it moves to the parent, and stays where it is on the screen.</summary>
    public static HXUIBase LoadUIBase(HXUIBase unit, SceneObject parent, UIParameters? parameters = null, bool initialize = true)
    {
        unit.SceneObject.SetParent(parent);
        return Finish(unit, parameters, initialize)!;
    }

    /// <summary>Opens a unit. Whoever opens it hears of its end, with the parameters that it was opened with.</summary>
    public static void InitialiseUI(HXUIBase unit, UIParameters? parameters, Action<UIParameters>? onResult)
    {
        unit.SceneObject.GetOrAddComponent<I18nComponent>();
        unit.Initialize(parameters, onResult);
        unit.Open();
        unit.Init();
        Instance.StartTask(FinishOpening(unit));
    }

    private static T? Finish<T>(T? unit, UIParameters? parameters, bool initialize)
        where T : HXUIBase
    {
        if (unit is not null && initialize)
            InitialiseUI(unit, parameters, null);

        return unit;
    }

    /// <summary>Runs on the manager, so that a unit which is hidden meanwhile is finished all the same.</summary>
    private static IEnumerator FinishOpening(HXUIBase unit)
    {
        yield return null;
        unit.Alive()?.ExecuteAfterOneFrame();
    }

    protected override void OnWake() => ClaimInstance();
}
