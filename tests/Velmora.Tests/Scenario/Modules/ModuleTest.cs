using Velmora.Audio;
using Velmora.Data.Stories;
using Velmora.Data.User;
using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Templates;
using Velmora.Scenario;
using Velmora.Tests.Stage;
using Velmora.UI.Framework;
using Velmora.UI.Game;

namespace Velmora.Tests.Scenario.Modules;

/// <summary>A test that plays scripts on the real stage, with all modules.</summary>
public abstract class ModuleTest : StageTest
{
    private readonly GameManager game;

    protected ModuleTest()
    {
        Make<AudioManager>();
        Make<UserDataManager>();
        Make<HXUIManager>();
        Resources.Load<Template>("Game/Modules")!.Instantiate();
        Resources.Load<Template>("UI/InGameUI")!.Instantiate();
        game = Make<GameManager>();
        game.SetPackageName("test.story", isSolo: true);
        Step();
        GameUIManager.Instance.LoadComponents();
    }

    protected CommandThreadV1 Thread => (CommandThreadV1)game.ActiveThread!;

    /// <summary>Starts a script, which runs to its first line or wait.</summary>
    protected void Play(string script)
    {
        game.LoadComponents();
        game.Engine!.Manifest = new ScenarioManifest { Engine = new ManifestEngine { Version = "1" } };
        Assert.True(game.StartGameV1(script, "test"));
        Thread.Run();
        RunScript();
    }

    /// <summary>Leaves the script, and opens it at the same place again on an empty stage.</summary>
    protected void ComeBack(string script, string layout)
    {
        UserSaveData save = GameManager.LoadSaveDataCreateIfMissing(1, 1, GameManager.DEFAULT_SAVE_SLOT);
        save.CommandId = Thread.CommandId;
        game.Stop();
        game.LoadedSaveData = save;
        LoadStage(layout);
        Play(script);
    }

    /// <summary>Lets the script run on to its next line or wait.</summary>
    protected void Tap()
    {
        Assert.Equal(CommandThread.COMMAND_STATUS.WAITING, Thread.STATUS);
        Thread.Next();
        RunScript();
    }

    /// <summary>What is on stage, back to front, such as "boat 20 at 50,60": its width and its middle.</summary>
    protected IEnumerable<string> Things() =>
        Draw().Select(item => $"{item.Name} {item.Area.Width} at {item.Area.X + (item.Area.Width / 2)},{item.Area.Y + (item.Area.Height / 2)}");

    /// <summary>Scripts run on from frame to frame, so it takes no time.</summary>
    private void RunScript()
    {
        for (int i = 0; i < 3; i++)
            Step(0);
    }

    /// <summary>The effects on the cameras' pictures in the last frame, such as "Background Sepia".</summary>
    protected IEnumerable<string> Effects()
    {
        Step();
        DrawList frame = Backend.LastFrame!;
        return frame.Passes.SelectMany(pass => frame.Steps
            .Slice(pass.FirstStep, pass.StepCount)
            .Select(step => $"{pass.Camera!.Name} {step.Material.Shader}"));
    }
}
