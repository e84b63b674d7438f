using Microsoft.Data.Sqlite;
using Velmora.Core.Configuration;
using Velmora.Core.Constants;
using Velmora.Core.Constants.Server;
using Velmora.Data.Resources;
using Velmora.Engine.Tests;
using Velmora.Tests.LocalServer;

namespace Velmora.Tests.Stories;

/// <summary>A test that plays a story with a server of its own, which can die and come back.</summary>
public abstract class ServedStoryTest : EngineTest, IDisposable
{
    private readonly string package;

    /// <param name="package">The story's package name.</param>
    /// <param name="players">What the server gives to everybody.</param>
    /// <param name="rules">The story's data file.</param>
    /// <param name="chapters">The scripts.</param>
    /// <param name="figures">Whom two players can be.</param>
    protected ServedStoryTest(string package, string players, string rules, string[] chapters, params string[] figures)
    {
        this.package = package;
        File.WriteAllText(Path.Combine(Folder, "players.json"), players);
        File.WriteAllText(Path.Combine(Folder, $"{package}.json"), rules);
        PlayableStory.Write(Folder, package, chapters, figures);
        Reader = new StoryReader(Tap, Pass) { Patience = Patience.Limit, Taste = int.MaxValue };
        Server = ServerProcess.Start(DataFile, "--stories", Folder);
    }

    protected string Folder { get; } = Directory.CreateTempSubdirectory("velmora-served-").FullName;

    protected ServerProcess Server { get; private set; }

    /// <summary>Plays as somebody who takes the last option of every choice.</summary>
    protected StoryReader Reader { get; }

    private string DataFile => Path.Combine(Folder, "server.db");

    void IDisposable.Dispose()
    {
        Dispose();
        Server.Dispose();
        Directory.Delete(Folder, recursive: true);
    }

    /// <summary>Ends the server, should it still run, and starts the next.</summary>
    protected void RestartServer()
    {
        Server.Dispose();
        Server = ServerProcess.Start(DataFile, "--stories", Folder);
        AppUrlConstants.GameServer = Server.Address;
    }

    /// <summary>Starts the game, without a word to the one that runs.</summary>
    protected void StartGame()
    {
        GameLoop.Start(Backend, Time);
        StoryReader.StopListening();
        MVPConfigAsset.ChosenStory = package;
        StoryFiles.PackageFolder = Path.Combine(Folder, "bin");
        AppUrlConstants.GameServer = Server.Address;
        Scenes.Load(SceneNames.Global);
    }

    /// <summary>Goes on until the story says this.</summary>
    protected void ReadTo(string line, string? wish = null) => Reader.GoOnUntil(() => StoryReader.Line == line, wish);

    /// <summary>Presses a button that asks the server for something, which it answers as soon as it goes on.</summary>
    protected void PressWhileServerHangs(string button)
    {
        Server.Freeze();
        Reader.Press(button);
        Steps(64);
    }

    /// <summary>Asks the server for something, which hears it, and does it only when the player has given up.</summary>
    protected void AskAndGiveUp(Action ask)
    {
        using var database = new SqliteConnection($"Data Source={DataFile};Pooling=False");
        database.Open();
        using SqliteTransaction slow = database.BeginTransaction();
        ask();
        Reader.Press("cancel");
    }

    /// <summary>Lets the game run for a moment. The server answers in real time.</summary>
    protected void Pass()
    {
        Thread.Sleep(1);
        Step(0.1f);
    }

    /// <summary>The one value that a query of the server's data gives. The file is let go at once, for a test may delete it.</summary>
    protected string Read(string query)
    {
        using var database = new SqliteConnection($"Data Source={DataFile};Mode=ReadOnly;Pooling=False");
        database.Open();
        using SqliteCommand command = database.CreateCommand();
        command.CommandText = query;
        return $"{command.ExecuteScalar()}";
    }
}
