using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI.Controls;
using Velmora.Scenario;
using Velmora.UI.Framework;
using Velmora.UI.Game;

namespace Velmora.Tests.Stories;

/// <summary>
/// Somebody hits the screen and the keys at random: on the title, in dialogs, while the curtain moves. Then a patient reader takes
/// over, and must come to the end of the story all the same.
/// </summary>
public sealed class MonkeyTests : PlayTest
{
    private const string FirstChapter = """
        set_expression(EFLG_steps++)
        () One.
        set_expression(EFLG_steps++)
        popup(title:Tide, content:It rises at six.)
        (keeper) Two.
        choice
        {
        Go
        Ask
        {
        () Asked.
        choice_restart
        }
        }
        wait(0.5)
        cryptograph("dial_lock_data:A,B", "dial_lock_code:A,B,A,A", life_num:2, time_limit:20)
        {
        if(exp:(SYS_CRYPTOGRAPH_CORRECT==0)&&(SYS_CRYPTOGRAPH_TIME_IS_UP==0))
        {
        cryptograph_back
        }
        }
        timing_QTE(pointInterval:1, successRange:90, successAngle:0)
        barrage_QTE(targetCount:5, timeLimit:5)
        () Three.
        """;

    private const string LastChapter = """
        () Four.
        set_expression(EFLG_steps++)
        choice(timeLimit:5)
        {
        Quick
        }
        if(exp:EFLG_steps!=3)
        {
        () Something was done twice, or not at all.
        }
        () Five.
        """;

    private Random random = new();
    private float pace;
    private int line;
    private int framesToRead;

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Whatever_a_player_does_the_story_can_be_read_to_its_end(int seed)
    {
        random = new Random(seed);
        List<string> mistakes = [];
        Log.Written += entry =>
        {
            if (entry.Kind is LogKind.Error or LogKind.Exception)
                mistakes.Add(entry.Message);
        };
        WriteStory(FirstChapter, LastChapter);
        OpenTitle();
        Steps(60);
        int objects = CountObjects();

        for (int round = 0; round < 4; round++)
        {
            pace = new[] { 1 / 144f, 1 / 60f, 1 / 30f, 0.33f }[random.Next(4)];
            for (int i = 0; i < 300; i++)
                Act();

            ReadToTheEnd();
            Steps(60);
            Assert.Equal(objects, CountObjects());
        }

        Assert.Empty(mistakes);
        Assert.DoesNotContain(Reader.Read, read => read.Contains("twice"));
    }

    private static int CountObjects() => Scenes.Loaded.SelectMany(scene => scene.Roots).Sum(Count);

    private static int Count(SceneObject node) => 1 + node.Children.Sum(Count);

    private void Act()
    {
        InputFrame player = Backend.Next;
        switch (random.Next(20))
        {
            case < 14:
                player.Pointer = ChoosePlace();
                player.Buttons[0] = true;
                Pass(random.Next(1, 4));
                player.Buttons[0] = false;
                break;
            case 14:
                player.Pointer = ChoosePlace();
                player.Buttons[0] = true;
                Pass(1);
                player.Pointer = ChoosePlace();
                Pass(1);
                player.Buttons[0] = false;
                break;
            case 15:
                player.Keys.Add(Key.Escape);
                Pass(1);
                player.Keys.Clear();
                break;
            case 16 when random.Next(10) == 0:
                Backend.IsPaused = !Backend.IsPaused;
                break;
            case 17 when random.Next(10) == 0:
                Backend.WindowSize = (random.Next(100, 2000), random.Next(100, 2000));
                break;
            case 18:
                Pass(random.Next(20));
                break;
        }

        Pass(1);
    }

    /// <summary>Lets some frames pass; now and then the machine hangs for seconds.</summary>
    private void Pass(int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            Step(random.Next(200) == 0 ? 3 : pace);
            CheckDialogs();
            CheckLine();
        }
    }

    private Vector2 ChoosePlace()
    {
        Button[] buttons = [.. Scenes.FindAll<Button>().Where(button => button.IsInteractable)];
        return random.Next(4) switch
        {
            0 => Screen.Size * new Vector2(random.NextSingle(), random.NextSingle()),
            1 when buttons.Length > 0 => buttons[random.Next(buttons.Length)].Layout.ScreenRect.Center,
            _ => Screen.Size / 2,
        };
    }

    private static void CheckDialogs() => Assert.InRange(Scenes.FindAll<HXUIModal>().Count(dialog => dialog is { IsClosing: false, IsInSight: true }), 0, 1);

    /// <summary>A line can only be tapped away once it was there to be read: for a frame before the tap, and not in the dark.</summary>
    private void CheckLine()
    {
        CommandThread? thread = GameManager.FindInstance()?.ActiveThread.Alive();
        int present = thread is { STATUS: CommandThread.COMMAND_STATUS.WAITING } ? thread.CommandId : 0;
        if (present != line)
        {
            if (line > 0 && thread is not null)
                Assert.InRange(framesToRead, 2, int.MaxValue);

            line = present;
            framesToRead = 0;
        }

        if (line > 0 && GameUIManager.Instance.FadeScreen!.Cover is not { SceneObject.IsActive: true, Color.A: > 0.9f })
            framesToRead++;
    }

    private void ReadToTheEnd()
    {
        Backend.IsPaused = false;
        Backend.WindowSize = (828, 1472);
        Backend.Next.Buttons[0] = false;
        Steps(60);
        Patience.WaitUntil(() => !Scenes.FindAll<HXUIModal>().Any(), () =>
        {
            Backend.Next.Keys.Add(Key.Escape);
            Step();
            Backend.Next.Keys.Clear();
            Steps(60);
        });

        if (!GameManager.Instance.IsInGame)
            Reader.Press(GameManager.Instance.HasPlaceToContinue() ? "Continue" : "Begin");

        Reader.ReadUntil(() => !GameManager.Instance.IsInGame && Scenes.FindObject("Begin") is not null);
    }
}
