using System.Text;
using BenchmarkDotNet.Attributes;
using Velmora.Data.User;
using Velmora.Engine.Templates;
using Velmora.Scenario;
using Velmora.Scenario.Parsing;

namespace Velmora.Bench.Scenario;

/// <summary>A script is read, and restored almost at its end. Both should grow with its length and stay well below 500 ms.</summary>
public class ScriptBenchmarks : EngineBenchmark
{
    private const string Scene = """
        background(harbour)
        @sefa enter(calm, posID:left)
        (sefa) Hold the rope. I will fetch the oil. // a comment
        () Nobody answers.
        choice(saveSelection:true)
        {
        Light the lamp @asset(lamp)
        {
        set_expression(lit = lit + 1)
        (sefa) There.
        }
        Wait
        {
        choice_restart
        }
        }
        if(exp:(lit>2)&&(met==1))
        {
        (keeper) You again.
        }
        else
        {
        (keeper) Good evening.
        }

        """;

    private string script = "";
    private CommandThreadV1 thread = null!;

    [Params(50_000, 100_000)]
    public int Lines { get; set; }

    [Benchmark]
    public int Parse() => ScriptParserV1.Parse(script).Count;

    [Benchmark]
    public int Restore()
    {
        thread.STATUS = CommandThread.COMMAND_STATUS.INITIALIZING;
        thread.Load(thread.Commands.Count);
        return thread.CommandId;
    }

    protected override void SetUp()
    {
        var text = new StringBuilder();
        int length = Scene.Split('\n').Length - 1;

        for (int line = 0; line < Lines; line += length)
            text.Append(Scene);

        script = text.ToString();

        Resources.Load<Template>("Game/Modules")!.Instantiate();
        var game = new SceneObject("game").AddComponent<GameManager>();
        game.LoadedSaveData = new UserSaveData("") { ChapterId = 1 };
        game.LoadComponents();
        thread = new SceneObject("script").AddComponent<CommandThreadV1>();
        thread.Init(game.Engine!, script, 1);
    }
}
