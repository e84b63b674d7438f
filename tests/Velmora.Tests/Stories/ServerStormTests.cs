using System.Globalization;
using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI.Controls;
using Velmora.Scenario;
using Velmora.Scenario.Commands;
using Velmora.Server.Transport;
using Velmora.UI.Endings;
using Velmora.UI.Game;
using Velmora.UI.Game.Screens;

namespace Velmora.Tests.Stories;

/// <summary>
/// Somebody plays a story that costs something and presses whatever there is, while the server hangs, is killed and comes back, and
/// the game too. The story must come to its end all the same, from where it was left, and the money must add up.
/// </summary>
public sealed class ServerStormTests : ServedStoryTest
{
    private const string Package = "story.storm";
    private const int StartRubies = 500;
    private const int StartTickets = 500;

    private static readonly string[] Chapters =
    [
        """
        () One.
        set_expression(EFLG_steps++)
        choice
        {
        Take the lamp @if(lamp)
        {
        () It is warm.
        }
        Walk in the dark
        {
        () It is cold.
        }
        }
        () The first chapter ends.
        """,
        """
        set_expression(EFLG_steps++)
        () Two.
        check_point(pier)
        () The planks are wet.
        choice
        {
        Run
        {
        game_over(revert:pier, skip:shore)
        }
        Walk
        {
        () Slowly.
        }
        }
        check_point(shore)
        () The second chapter ends.
        """,
        """
        set_expression(EFLG_steps++)
        () Three.
        if(exp:EFLG_steps!=3)
        {
        () Something was done twice, or not at all.
        }
        choice
        {
        Stay @if(boat)
        {
        set_expression(CFLG_ending = 2)
        }
        Go
        }
        () The last chapter ends.
        """,
    ];

    private readonly List<string> mistakes = [];
    private readonly List<string> told = [];
    private readonly StoryReader reader;
    private Random random = new();
    private int taps;

    // What the player has seen of the things that take tickets.
    private int chapter = 1;
    private bool isLost;
    private bool wasOnline;
    private int ticketsSpent;
    private bool wasAway;
    private int ticketsInDoubt;
    private int deathsBetweenLines;

    public ServerStormTests()
        : base(
            Package,
            $$"""{ "start": { "rubies": {{StartRubies}}, "tickets": {{StartTickets}} } }""",
            """
            {
              "id": 77, "chapterBonus": { "rubies": 3 }, "products": [{ "key": "lamp", "rubies": 7 }, { "key": "boat", "rubies": 7 }],
              "endings": [{ "id": 1, "title": "Gone" }, { "id": 2, "title": "Stayed", "isTrue": true }],
              "prices": { "continue": { "tickets": 1 }, "skip": { "tickets": 2 } }
            }
            """,
            Chapters)
    {
        reader = new StoryReader(Touch, WaitOrComeBack) { Patience = Patience.Limit };
        Begin();
    }

    private string History => string.Join("\n", told.TakeLast(40));

    private static bool IsOnline => NetworkManager.FindInstance() is { IsAuthed: true, IsOffline: false };

    private static (int Chapter, int Command)? Line =>
        GameManager.FindInstance() is { IsInGame: true, LoadedSaveData: { } save, ActiveThread: { } thread }
        && thread.Alive() is { STATUS: CommandThread.COMMAND_STATUS.WAITING }
        && CommandThread.GetCommand(thread.CommandId, thread.Commands) is TextCommand
        && GameUIManager.FindInstance() is { LockedNext: false }
            ? (save.ChapterId, thread.CommandId)
            : null;

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Neither_place_nor_money_is_lost_when_server_and_game_die(int seed)
    {
        int rounds = int.Parse(Environment.GetEnvironmentVariable("STORM_ROUNDS") ?? "1", CultureInfo.InvariantCulture);
        random = new Random(seed * rounds);
        for (int round = 0; round < rounds; round++)
        {
            for (int i = 0; i < 150; i++)
                Act();

            ReadToTheEnd();
            CheckBalances();
        }

        Assert.True(mistakes.Count == 0, string.Join("\n", mistakes.Distinct()));
    }

    [Fact]
    public void A_key_that_turns_pages_pays_for_no_chapter()
    {
        GoOnUntil(() => Scenes.Find<GameClearUI>() is { WayOn.SceneObject.IsActive: true, Price.SceneObject.IsActive: true });
        for (int i = 0; i < 5; i++)
        {
            Backend.Next.Keys.Add(Key.Space);
            Wait(3);
            Backend.Next.Keys.Clear();
            Wait(3);
        }

        Assert.True(Scenes.Find<GameClearUI>()!.WayOn!.SceneObject.IsActive);
    }

    private void Act()
    {
        switch (random.Next(60))
        {
            case 0:
                Server.Kill();
                Wait(random.Next(30));
                told.Add("the server starts");
                RestartServer();
                break;
            case 1:
                RestartGame();
                break;
            case 2:
                Server.Freeze();
                Wait(random.Next(200));
                Server.Thaw();
                break;
            case < 5:
                GoBack();
                break;
            case < 15:
                Wait(random.Next(20));
                break;
            case < 25:
                Touch(Screen.Size * new Vector2(random.NextSingle(), random.NextSingle()));
                break;
            default:
                Button[] buttons = [.. Scenes.FindAll<Button>().Where(button => StoryReader.Find(button) is not null)];
                Touch(buttons.Length > 0 && random.Next(3) > 0 ? StoryReader.Find(buttons[random.Next(buttons.Length)])!.Value : Screen.Size / 2);
                break;
        }
    }

    /// <summary>The game dies without a word, and goes on with the line that was there.</summary>
    private void RestartGame()
    {
        (int Chapter, int Command)? left = IsOnline ? Line : null;
        deathsBetweenLines += left is null ? 1 : 0;
        Begin();
        if (left is null)
            return;

        GoOnUntil(() => Line is not null);
        Assert.True(left == Line, $"The line {left} was left, and {Line} comes after:\n{History}");
    }

    private void ReadToTheEnd()
    {
        bool wasLast = false;
        GoOnUntil(() =>
        {
            wasLast |= Line is { Chapter: 3 };
            return wasLast && !GameManager.Instance.IsInGame && Scenes.FindObject("Begin") is not null;
        });
    }

    private void GoOnUntil(Func<bool> isThere)
    {
        taps = 0;
        try
        {
            reader.GoOnUntil(() =>
            {
                reader.Taste = random.Next(2);
                return isThere();
            });
        }
        catch (InvalidOperationException standstill)
        {
            Assert.Fail($"{standstill.Message}\n{History}");
        }
    }

    private void Touch(Vector2 point)
    {
        Assert.True(taps++ < 2000, $"The player goes round in circles:\n{History}");
        told.Add($"tap {Scenes.FindAll<Button>().FirstOrDefault(button => StoryReader.Find(button) is { } place && Vector2.Distance(place, point) < 10)?.Name ?? "somewhere"} at {Line}");
        Backend.Next.Pointer = point;
        Backend.Next.Buttons[0] = true;
        Wait(1);
        Backend.Next.Buttons[0] = false;
        Wait(1);
    }

    private void GoBack()
    {
        Backend.Next.Keys.Add(Key.Escape);
        Wait(1);
        Backend.Next.Keys.Clear();
    }

    /// <summary>Who gave up waiting for the server comes back another time, and who looks at the endings goes back to the story.</summary>
    private void WaitOrComeBack()
    {
        if (Scenes.Find<EndingListPageWindow>() is not null)
            GoBack();

        if (!IsOnline && GameManager.FindInstance() is { IsInGame: false } && Scenes.FindObject("TitlePage") is not null)
            Begin();

        Wait(1);
    }

    /// <summary>The server answers in real time.</summary>
    private void Wait(int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            Thread.Sleep(1);
            Step(0.1f);
            CountTickets();
        }
    }

    private void CountTickets()
    {
        isLost = GameManager.FindInstance() is { IsInGame: true } && (isLost || Scenes.Find<GameOverPageWindow>() is not null);
        wasOnline |= IsOnline;
        wasAway |= !IsOnline;
        if (Line is not { } line)
            return;

        int price = line.Chapter > chapter ? 1 : 0;
        if (isLost)
            price += GameUIManager.Instance.GameText!.GetContext().Contains("ends") ? 2 : 1;

        // A way that was taken without the server costs nothing, unless the server went after it was paid.
        if (wasAway)
            ticketsInDoubt += price;
        else
            ticketsSpent += price;

        (chapter, isLost, wasAway) = (line.Chapter, false, !IsOnline);
    }

    private void Begin()
    {
        StartGame();
        told.Add("the game starts");
        Log.Written += entry =>
        {
            if (entry.Kind is not LogKind.Info)
                told.Add(entry.Message);

            if (entry.Kind is LogKind.Exception || entry.Message.Contains("twice"))
                mistakes.Add($"{entry.Message}\n{entry.Stack}");
        };
    }

    /// <summary>Rubies buy options and come once for each chapter; tickets take the player on.</summary>
    private void CheckBalances()
    {
        // Who has read all of it without the server has nothing there.
        if (!wasOnline)
            return;

        Assert.Equal(StartRubies + (3 * Count("bonuses")) - (7 * Count("owned")), ReadNumber("select rubies from accounts"));

        // A game that dies between payment and line leaves its player before what was paid.
        Assert.InRange(StartTickets - ReadNumber("select tickets from accounts"), ticketsSpent, ticketsSpent + ticketsInDoubt + (2 * deathsBetweenLines));

        long Count(string table) => ReadNumber($"select count(*) from {table}");

        long ReadNumber(string query) => long.Parse(Read(query), CultureInfo.InvariantCulture);
    }
}
