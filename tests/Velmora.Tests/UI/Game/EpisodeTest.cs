using System.Numerics;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.Tests;
using Velmora.UI.Framework;
using Velmora.UI.Game;

namespace Velmora.Tests.UI.Game;

/// <summary>A test on the real interface of an episode. The player has a pointer on a screen of 828 × 1472.</summary>
public abstract class EpisodeTest : EngineTest
{
    protected EpisodeTest()
    {
        Game = Make<GameManager>("game");
        Game.SetPackageName("test.story", isSolo: true);
        Make<HXUIManager>();
        Make<MasterDataManager>();
        Make<UserDataManager>();

        UI = TemplateManager.LoadTemplate("UI/InGameUI", new SceneObject("scene"))!.GetComponent<GameUIManager>()!;
        UI.Activate(true);
        UI.LoadComponents();
        UI.Loading?.Hide();
        UI.TextBoxHidden = false;
        Steps(2);
    }

    protected GameManager Game { get; }

    protected GameUIManager UI { get; }

    protected void Say(string speaker, string text, string position = "")
    {
        UI.AddTextDialog(speaker, "gray", "", position);
        UI.ChangeSpeakerText(speaker);
        UI.ChangeText(text, isTyped: true);
        UI.RestartTextAnimation();
    }

    /// <summary>Presses at a point that is counted from the top left of the screen.</summary>
    protected void Press(float x, float y) => Press(new Vector2(x, 1472 - y));

    /// <inheritdoc cref="Press(float, float)"/>
    protected void Tap(float x, float y) => Tap(new Vector2(x, 1472 - y));

    protected void Tap(SceneObject target) => Tap(((LayoutTransform)target.Transform).ScreenRect.Center);
}
