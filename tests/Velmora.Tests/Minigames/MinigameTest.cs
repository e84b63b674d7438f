using Velmora.Data.Stories;
using Velmora.Data.User;
using Velmora.Engine.UI.Controls;
using Velmora.Scenario;
using Velmora.Scenario.Commands;
using Velmora.Tests.UI.Game;

namespace Velmora.Tests.Minigames;

/// <summary>A test on a script that asks something of the player's head or hands.</summary>
public abstract class MinigameTest : EpisodeTest
{
    /// <summary>The line that the script waits on; none while it asks.</summary>
    protected string? Line => Game.ActiveThread is { STATUS: CommandThread.COMMAND_STATUS.WAITING } thread
        && CommandThread.GetCommand(thread.CommandId, thread.Commands) is TextCommand line ? line.Text.Trim() : null;

    protected void Start(string script, int from = 1)
    {
        Game.LoadedSaveData ??= new UserSaveData(Path.Combine(AppPaths.Data, "save")) { CommandId = from };
        Game.LoadComponents();
        Game.Engine!.Manifest = new ScenarioManifest { Engine = new ManifestEngine { Version = "1" } };
        Game.StartGameV1(script, "test");
        Game.ActiveThread!.Run();
        Steps(60);
    }

    /// <summary>Leaves the story as it stands, and takes it up from its file.</summary>
    protected void ComeBack(string script)
    {
        Game.SaveOpenEvents();
        Game.Stop();
        UI.LoadComponents();
        Game.LoadedSaveData = new UserSaveData(Game.LoadedSaveData!.Path);
        Assert.True(GameManager.ReadData(Game.LoadedSaveData));
        Start(script);
    }

    protected void Wait(float seconds) => Steps((int)(seconds / Frame));

    protected void Press(string button) => Tap(Scenes.FindAll<Button>().First(found => found.Name == button).SceneObject);
}
