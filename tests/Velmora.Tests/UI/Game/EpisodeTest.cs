using System.Numerics;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.Tests;
using Velmora.Multiplayer;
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
        Game.GroupScenarioPlaybackController = Make<GroupScenarioPlaybackController>();
        Make<HXUIManager>();
        Make<MasterDataManager>();
        Make<UserDataManager>();

        UI = TemplateManager.LoadTemplate("UI/InGameUI", new SceneObject("scene"))!.GetComponent<GameUIManager>()!;
        UI.Activate(true);
        UI.LoadComponents();
        UI.Loading!.Hide();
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
    protected void Press(float x, float y)
    {
        Backend.Next.Pointer = new Vector2(x, 1472 - y);
        Backend.Next.Buttons[0] = true;
        Step();
    }

    protected void Release()
    {
        Backend.Next.Buttons[0] = false;
        Step();
    }

    protected void Tap(float x, float y)
    {
        Press(x, y);
        Release();
    }

    protected void Tap(SceneObject target)
    {
        Vector2 center = ((LayoutTransform)target.Transform).ScreenRect.Center;
        Tap(center.X, 1472 - center.Y);
    }
}
