/*
 * Reads a story without a break, reads it again with departures, and compares the two transcripts.
 * Read drives both: in each pass it may call Leave, then lets Act do one deed or moves time on.
 * Act records the deed in told with the scene from Describe, and after Leave has set isBack it
 * drops what is merely read again. The answers come from decide, which must depend on the state of
 * the story alone, or the two readings would part. The other tests leave once at a chosen place
 * and check one thing, such as the clock, the dark screen or the earlier lines.
 */
using System.Globalization;
using System.Numerics;
using System.Text;
using Velmora.Data.User;
using Velmora.Engine.UI.Controls;
using Velmora.Minigames;
using Velmora.Scenario;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Scenario.Commands.Events;
using Velmora.UI.Game;
using Velmora.UI.Game.Menu;
using Velmora.UI.Game.Text;
using Velmora.UI.Title;

namespace Velmora.Tests.Stories.Returns;

/// <summary>Somebody reads a story in one go, and somebody else leaves it and comes back. Both must read the same.</summary>
public sealed class ReturnTests : PlayTest
{
    /// <summary>What was read and done so far, each with the flags and the stage as they were then.</summary>
    private readonly List<string> told = [];

    private readonly StoryReader reader;
    private bool isBack;

    /// <summary>How many moments the last reader took.</summary>
    private int moments;

    /// <summary>Two readers of one story want the same wherever it stands the same.</summary>
    private Func<int, int> decide = ways => Math.Min((int)Flag("a"), ways) - 1;

    public ReturnTests()
    {
        // WriteStory leaves out its own stage.xml when Files has one. This stage adds the hill and
        // the keeper, which the scripts of RandomStory name.
        Files["stage.xml"] = Encoding.UTF8.GetBytes("""
            <canvas w="828" h="1472"><layer name="sky" camera="background"/><layer name="quay" camera="character"/>
            <node name="pier"><image path="pier.png" w="9" h="9"/></node><node name="hill"><image path="hill.png" w="9" h="9"/></node>
            <node name="keeper"><image path="keeper.png" w="9" h="9" layer="quay"/></node></canvas>
            """);
        foreach (string picture in new[] { "pier.png", "hill.png", "keeper.png" })
            Files[picture] = PlayableStory.Dot;

        // The lambda looks decide up at each question, so a test can still replace it after the
        // reader is made.
        reader = new StoryReader(Tap, () => Step(0.1f)) { Decide = ways => decide(ways) };
    }

    /// <summary>
    /// The random test casts a number from 0 to 2 to this type, so a further member needs a wider
    /// draw there.
    /// </summary>
    private enum Departure
    {
        Window,
        Crash,
        Title,
    }

    private static UserSaveData? Save => GameManager.FindInstance()?.LoadedSaveData;

    private static CryptoTimerItem Timer => GameUIManager.Instance.GameEventTimer!.Timer!;

    private static CommandThread? Script => GameManager.FindInstance()?.ActiveThread.Alive();

    /// <summary>
    /// The numbers are the command at which to leave and the value that flag a must have then.
    /// Commands count from 1: in the first row the line is 1, set_expression 2 and the choice 3.
    /// The flag also picks the option. In the row with the restart, a = 1 takes Try, which raises
    /// it to 2, so the choice comes again, the reader leaves there, and a = 2 then takes Stay.
    /// </summary>
    [Theory]
    [InlineData("a flag before an open choice", 3, 1, "set_expression(a++)\nchoice\n{\nGo\n}")]
    [InlineData("a taken option with lives", 5, 1, "set_expression(a++)\nchoice(lifeNum:3)\n{\nGo\n{\nwait(1)\n() Gone.\n}\n}")]
    [InlineData("a challenge at the end of a branch", 9, 1, "if(exp:a==0)\n{\nset_expression(a++)\nbarrage_QTE(targetCount:1)\n}\nelse\n{\n() Else.\n}\nwait(1)")]
    [InlineData("a challenge at the end of an option", 9, 1, "set_expression(a++)\nchoice\n{\nTry\n{\nset_expression(b++)\nbarrage_QTE(targetCount:1)\n}\nStay\n}\nwait(1)")]
    [InlineData("a challenge before a restart", 3, 2, "set_expression(a++)\nchoice\n{\nTry\n{\nset_expression(a++)\nbarrage_QTE(targetCount:1)\nchoice_restart\n}\nStay\n}")]
    [InlineData("buttons that came back with the text box", 7, 1, "hide_ui\n() Two.\nhide_text\nwait(0.5)\nset_expression(a++)\n() Three.")]
    public void Who_leaves_and_comes_back_reads_the_same(string where, int command, int a, string script)
    {
        WriteStory($"() One.\n{script}\n() The end.");
        string expected = Read();
        foreach (Departure way in Enum.GetValues<Departure>())
        {
            // Counts the looks at which the right command is there but not waiting. At the sixth
            // the reader leaves anyway, so commands that never wait for an answer are covered too.
            int waits = 0;
            string read = Read((way, _ => IsTime()));
            Assert.Equal($"{where}\n{expected}", $"{where}\n{read}");

            // A question takes a moment to appear.
            bool IsTime() => Script?.CommandId == command && Flag("a") == a && (Script.STATUS is CommandThread.COMMAND_STATUS.WAITING || ++waits > 5);
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Whoever_leaves_a_story_three_times_reads_the_same(int seed)
    {
        // Each seed covers a range of its own: with 100 rounds, seed 1 plays stories 100 to 199
        // and seed 2 plays 200 to 299. By default seed 1 plays story 1.
        int rounds = int.Parse(Environment.GetEnvironmentVariable("RETURN_ROUNDS") ?? "1", CultureInfo.InvariantCulture);
        for (int story = seed * rounds; story < (seed + 1) * rounds; story++)
        {
            string script = RandomStory.Write(story);
            var random = new Random(story);
            // Hashes the command and the flags, starting from the story's number, into 0 to ways -
            // 1. The same place with the same flags gets the same answer in both readings, while a
            // choice that comes again with other flags may get another.
            decide = ways => (int)($"{Script?.CommandId} {Flags()}".Aggregate((uint)story, (sum, letter) => (sum * 31) + letter) / 7 % ways);

            // The game before has the package open.
            GameLoop.Start(Backend, Time);
            UseOwnStories();
            WriteStory($"{script}() The end.");
            try
            {
                string expected = Read();
                // The unbroken reading must come first: it leaves its length in moments, from
                // which the departures are drawn before this Read sets it back to 0.
                string read = Read([.. Enumerable.Range(0, 3).Select(_ => LeaveAt(random.Next(moments)))]);
                Assert.True(expected == read, FindDifference(expected, read));
            }
            catch (Exception error)
            {
                // The number and the script go into the message, so that a failing story can be
                // played again.
                throw new InvalidOperationException($"Story {story}: {error.Message}\n{script}", error);
            }

            (Departure, Func<int, bool>) LeaveAt(int moment) => ((Departure)random.Next(3), now => now == moment);
        }
    }

    [Theory]
    [InlineData("choice\n{\nGo\n{\nwait(1)\n() Gone.\n}\nStay\n{\n() Stayed.\n}\n}")]
    [InlineData("canvas_add(buoy, hill, 414, 736)\nchoice(type:objects)\n{\nbuoy\n{\nwait(1)\n() Gone.\n}\n}")]
    public void Who_has_chosen_cannot_choose_again(string script)
    {
        WriteStory(script);
        decide = _ => 0;
        Open();
        reader.Press("Begin");
        // The reader leaves during the wait inside the option. If the choice came back instead,
        // the next line would not simply follow from the wait.
        reader.ReadUntil(() => CommandThread.GetCommand(Script?.CommandId ?? 0, Script?.Commands ?? []) is WaitCommand);
        Step();
        Leave(Departure.Crash);
        Assert.Equal("Gone.", reader.ReadLine());
    }

    [Fact]
    public void Whose_time_was_up_cannot_choose_any_more()
    {
        WriteStory("choice(timeLimit:9)\n{\nGo\n{\n() Gone.\n}\n}\n() Too late.");
        decide = _ => 0;
        Open();
        reader.Press("Begin");
        reader.WaitUntil(() => GameUIManager.FindInstance()?.GameEventTimer?.Timer is { IsStopped: true });
        Leave(Departure.Crash);
        // If the choice were open again, the reader would take Go, and the first line would be
        // "Gone."
        reader.ReadUntil(() => StoryReader.Line.Length > 0);
        Assert.Equal("Too late.", StoryReader.Line);
    }

    [Theory]
    [InlineData("choice\n{\nAsk\n}", "Two. One.")]
    [InlineData("set_expression(a++)\nchoice\n{\nAsk\n{\n() Asked.\nset_expression(a++)\nchoice_restart\n}\nGo\n}", "Asked. Two. One.")]
    [InlineData("wait(9)", "Two. One.")]
    public void The_lines_that_were_read_are_still_there(string script, string expected)
    {
        WriteStory($"() One.\n() Two.\n{script}");
        Open();
        reader.Press("Begin");
        // The newest line comes first in the expected text. Each line is a single word, so
        // splitting at spaces gives the one that must be on the screen when the script has moved
        // past it.
        reader.ReadUntil(() => StoryReader.Line == expected.Split(' ')[0] && Script!.STATUS is not CommandThread.COMMAND_STATUS.WAITING);
        Assert.Equal(expected, Column());
        Leave(Departure.Window);
        reader.WaitUntil(() => StoryReader.Line.Length > 0);
        Assert.Equal(expected, Column());

        static string Column() => string.Join(' ', Scenes.FindAll<GameTextScrollerItemUI>().Reverse().Select(line => line.GetContext()));
    }

    /// <summary>
    /// The rows differ in what follows the fadeout: clear directly after it lifts the dark, but
    /// clear after a wait does not. In the last row the first pass sets a to 1 and restarts the
    /// choice, and the second sets it to 2 and reaches "Two."
    /// </summary>
    [Theory]
    [InlineData(true, "fadeout\n() Two.")]
    [InlineData(true, "fadeout\nwait(0.1)\nclear\n() Two.")]
    [InlineData(false, "fadeout\nclear\n() Two.")]
    [InlineData(false, "fadeout\nwait(0.1)\nflash\n() Two.")]
    [InlineData(false, "fadeout\nwait(0.1)\nfadein\n() Two.")]
    [InlineData(true, "fadeout\nchoice\n{\nAgain\n{\nset_expression(a++)\nif(exp:a==1)\n{\nchoice_restart\n}\n() Two.\n}\n}")]
    public void What_was_left_dark_is_dark(bool isDark, string script)
    {
        WriteStory($"{script}\n() The end.");
        decide = _ => 0;
        Open();
        reader.Press("Begin");
        Assert.Equal(isDark, IsDark());
        Leave(Departure.Window);
        Assert.Equal(isDark, IsDark());

        bool IsDark()
        {
            reader.ReadUntil(() => StoryReader.Line == "Two.");
            // Gives a fade that is still running time to finish before the cover's colour is
            // looked at.
            Step(1);
            Step(1);
            return GameUIManager.Instance.FadeScreen!.Cover is { SceneObject.IsActive: true, Color: { A: 1, R: 0, B: 0 } };
        }
    }

    [Fact]
    public void Who_comes_back_into_an_option_has_no_more_time_than_before()
    {
        decide = _ => 0;
        WriteStory("choice(timeLimit:90)\n{\nGo\n{\n() One.\n() Two.\nchoice_restart\n}\n}\n() The end.");
        Open();
        reader.Press("Begin");
        reader.ReadUntil(() => StoryReader.Line == "One.");
        Step(20);
        Leave(Departure.Window);
        reader.ReadUntil(() => StoryReader.Line == "Two.");
        // Of 90 seconds 20 are gone, so at most 70 may be left; a clock begun anew would show
        // more. After 20 more, the choice that comes again may have at most 50. The 20 below each
        // limit allow for the time that reading takes.
        Assert.InRange(Timer.RemainSec, 50, 70);
        Step(20);
        reader.ReadUntil(() => Script!.CommandId == 1);
        Assert.InRange(Timer.RemainSec, 30, 50);
    }

    /// <summary>
    /// Flags at 0 are left out and the rest sorted by name, so neither a flag that was merely
    /// touched nor the order of storing makes two equal states look different.
    /// </summary>
    private static string Flags() => Save is { } save
        ? string.Join(' ', save.ChapterFlags.Numbers.Where(flag => flag.Value != 0).OrderBy(flag => flag.Key, StringComparer.Ordinal))
        : "";

    private static float Flag(string name) => Save?.ChapterFlags.Get(name) ?? 0;

    /// <param name="departures">How the reader leaves, once each, and whether it is time for that at a moment, counted from the first.</param>
    private string Read(params (Departure Way, Func<int, bool> IsTime)[] departures)
    {
        List<(Departure Way, Func<int, bool> IsTime)> left = [.. departures];
        told.Clear();
        reader.Read.Clear();
        // Without this the second reading would find the saved place of the first.
        GameManager.DeleteAllSaveData();
        Open();
        reader.Press("Begin");
        moments = 0;
        for (int idle = 0; told.LastOrDefault()?.Contains("The end.") != true; moments++, idle++)
        {
            // A pass without a deed takes 0.1 seconds, so the reading fails after about 30 seconds
            // of play in which nothing was done. Waits in the scripts must stay below that.
            Assert.True(idle < 300, $"Nothing more happens after\n{string.Join('\n', told)}");
            if (left.FindIndex(departure => departure.IsTime(moments)) is >= 0 and var next)
            {
                Leave(left[next].Way);
                left.RemoveAt(next);
            }

            if (Act())
                idle = 0;
            else
                Step(0.1f);
        }

        return string.Join('\n', told);
    }

    private bool Act()
    {
        // Taken before the deed, which may itself change the command, the flags or the stage.
        string scene = Describe();
        if (!Try())
            return false;

        string deed = $"{reader.Read[^1]} | {scene}";
        // A return may repeat the last two deeds. If told ends with A and B and the reader does A
        // again, both are removed and recorded afresh. A match further back stays, so a reader who
        // is sent back too far shows up as a difference.
        if (isBack && told.LastIndexOf(deed) is >= 0 and var again && again > told.Count - 3)
            told.RemoveRange(again, told.Count - again);

        // Dials have to be turned anew, and a popup may close on the way to the menu.
        if (told.LastOrDefault() != deed && reader.Read[^1] != "(dialog)")
            told.Add(deed);

        isBack = false;
        return true;
    }

    /// <summary>The reader loses now and then.</summary>
    private bool Try()
    {
        // Losing is also left to decide, so that both readers lose at the same places. The default
        // one gives 3 only once flag a is 4 or more, so the short stories are won. Returning false
        // lets time run on: for a lock that is already decided, and for a challenge that is to be
        // missed.
        switch (CommandThread.GetCommand(Script?.CommandId ?? 0, Script?.Commands ?? []))
        {
            case CryptographStartCommand asked when Save!.OpenEvents.GetValueOrDefault(asked.CryptographEnd.Id) is { IsDecided: true }:
            case BarrageQteCommand when decide(4) == 3:
                return false;
            case CryptographStartCommand when decide(4) == 3:
                if (Scenes.Find<CryptographPageWindow>() is not { } page || StoryReader.Find(page.OkButton!.GetComponent<Button>()) is not { } ok)
                    return false;

                // Act takes the last entry of Read as the name of the deed, so one must be added
                // before returning true.
                reader.Read.Add("(wrong)");
                Tap(ok);
                return true;
            default:
                return reader.Act();
        }
    }

    private static string FindDifference(string expected, string read)
    {
        (string First, string Second)[] lines = [.. expected.Split('\n').Zip(read.Split('\n'))];
        // Zip ends with the shorter text. If that is just the beginning of the longer one, no pair
        // differs and the last line of the message is an empty pair.
        int same = lines.TakeWhile(line => line.First == line.Second).Count();
        return string.Join('\n', [.. lines.Take(same).Select(line => line.First[..Math.Min(100, line.First.Length)]), $"{lines.ElementAtOrDefault(same)}"]);
    }

    private static string Describe()
    {
        if (Save is null || Script is not { } thread)
            return "";

        // Whatever is put in here must be the same after a return, since it becomes part of the
        // compared text.
        return $"{thread.CommandId} {Flags()} {SceneStateManager.GetAppliedState().ToJson()} {GameUIManager.Instance.GameUI?.Visible}";
    }

    private void Leave(Departure way)
    {
        // If no menu opens, a departure to the title goes on below like closing the window.
        if (way is Departure.Title && FindButton("Menu") is { } menu)
            Tap(menu);

        // The button may go at that very moment.
        if (way is not Departure.Title || Scenes.Find<ModalCommonMenu>() is null)
        {
            if (way is not Departure.Crash)
            {
                // Run follows Quit so that the loop can carry out the ending. A crash skips both,
                // and what is not yet on the disk is lost.
                GameLoop.Quit();
                GameLoop.Run();
            }

            Open();
        }

        isBack = true;
        reader.WaitUntil(IsTitleThere);
        // Whoever left before there was a place to continue from has to begin again.
        reader.Press(GameManager.Instance.HasPlaceToContinue() ? "Continue" : "Begin");
    }

    /// <summary>Presses what leads from the menu to the title. The story may have a popup of its own just then.</summary>
    private bool IsTitleThere()
    {
        if (Scenes.Find<TitlePageWindow>() is not null)
            return true;

        // The order matters: a popup's ok goes before the open menu's Leave, and Menu is pressed
        // when neither is there. Each call presses one button at most, and the waiting caller asks
        // again.
        if (new[] { "ok", "Leave", "Menu" }.Select(FindButton).FirstOrDefault(place => place is not null) is { } way)
            Tap(way);

        return false;
    }

    private static Vector2? FindButton(string name) => StoryReader.Find(Scenes.FindAll<Button>().FirstOrDefault(button => button.Name == name));

    private void Open()
    {
        // Starts the game anew without touching the package or the saves, so it serves both for a
        // first start and for a return.
        GameLoop.Start(Backend, Time);
        UseOwnStories();
        OpenTitle();
    }
}
