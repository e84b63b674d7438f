using Velmora.Data.Stories;
using Velmora.Engine.Tests;
using Velmora.Scenario;

namespace Velmora.Tests.Scenario;

/// <summary>A test that plays scripts: with a stage and pages that tell what the player would see.</summary>
public abstract class StoryTest : EngineTest
{
    protected StoryTest()
    {
        Stage = new StoryStage(Tell);
        CommandThreadV1.RegisterResponder(Stage);
        SceneStateManager.RegisterModule(Stage);
        Pages = Make<StoryPages>("pages");
        Pages.Tell = Tell;
        Game = Make<GameManager>("game");
        Game.SetPackageName("test.story", isSolo: true);
    }

    /// <summary>What appeared, and what the player did, in its order.</summary>
    protected List<string> Told { get; } = [];

    protected StoryStage Stage { get; }

    protected StoryPages Pages { get; }

    protected GameManager Game { get; }

    protected void Tell(string what) => Told.Add(what.Replace("\n", "\\n", StringComparison.Ordinal));

    /// <summary>Starts a script where the loaded save stands; it plays at once unless said otherwise.</summary>
    protected CommandThreadV1 Start(string script, bool run = true)
    {
        Game.LoadComponents();
        Game.Engine!.Manifest = new ScenarioManifest { Engine = new ManifestEngine { Version = "1" } };
        Assert.True(Game.StartGameV1(script, "test"));
        var thread = (CommandThreadV1)Game.ActiveThread!;

        if (run)
            thread.Run();

        Steps(4);
        return thread;
    }
}
