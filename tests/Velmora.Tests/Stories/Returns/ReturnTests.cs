using Velmora.Data.User;
using Velmora.Scenario;
using Velmora.UI.Game;

namespace Velmora.Tests.Stories.Returns;

/// <summary>Somebody reads a story in one go, and somebody else leaves it and comes back. Both must read the same.</summary>
public sealed class ReturnTests : PlayTest
{
    /// <summary>What was read and done so far, each with the flags and the stage as they were then.</summary>
    private readonly List<string> told = [];

    private readonly StoryReader reader;
    private bool isBack;

    public ReturnTests() => reader = new StoryReader(Tap, () => Step(0.1f)) { Decide = ways => Math.Min((int)Flag("a"), ways) - 1 };

    private enum Departure
    {
        None,
        Window,
        Crash,
        Title,
    }

    private static UserSaveData? Save => GameManager.FindInstance()?.LoadedSaveData;

    private static CommandThread? Script => GameManager.FindInstance()?.ActiveThread.Alive();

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
        string expected = Read(Departure.None, () => false);
        foreach (Departure way in new[] { Departure.Window, Departure.Crash, Departure.Title })
            Assert.Equal($"{where}\n{expected}", $"{where}\n{Read(way, () => Script?.CommandId == command && Flag("a") == a)}");
    }

    private static float Flag(string name) => Save?.ChapterFlags.Get(name) ?? 0;

    private string Read(Departure way, Func<bool> isTime)
    {
        told.Clear();
        GameManager.DeleteAllSaveData();
        Open();
        reader.Press("Begin");
        int waits = 0;
        bool hasLeft = false;
        for (int idle = 0; told.LastOrDefault()?.Contains("The end.") != true; idle++)
        {
            Assert.True(idle < 300, $"Nothing more happens after\n{string.Join('\n', told)}");
            if (!hasLeft && isTime() && (Script!.STATUS is CommandThread.COMMAND_STATUS.WAITING || ++waits > 5))
            {
                hasLeft = true;
                Leave(way);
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
        string scene = Describe();
        if (!reader.Act())
            return false;

        string deed = $"{reader.Read[^1]} | {scene}";
        if (isBack && told.LastIndexOf(deed) is >= 0 and var again && again > told.Count - 3)
            told.RemoveRange(again, told.Count - again);

        isBack = false;
        told.Add(deed);
        return true;
    }

    private static string Describe()
    {
        if (Save is not { } save || Script is not { } thread)
            return "";

        string flags = string.Join(' ', save.ChapterFlags.Numbers.Where(flag => flag.Value != 0).OrderBy(flag => flag.Key, StringComparer.Ordinal));
        return $"{thread.CommandId} {flags} {SceneStateManager.GetAppliedState().ToJson()} {GameUIManager.Instance.GameUI?.Visible}";
    }

    private void Leave(Departure way)
    {
        if (way is Departure.Title)
        {
            GameManager.Instance.BackToHome();
        }
        else
        {
            if (way is Departure.Window)
            {
                GameLoop.Quit();
                GameLoop.Run();
            }

            Open();
        }

        isBack = true;
        reader.Press("Continue");
    }

    private void Open()
    {
        GameLoop.Start(Backend, Time);
        UseOwnStories();
        OpenTitle();
    }
}
