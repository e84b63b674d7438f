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
    [InlineData(4)]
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

        for (int round = 0; round < 6; round++)
        {
            pace = new[] { 1 / 144f, 1 / 60f, 1 / 30f, 0.33f }[random.Next(4)];
            for (int i = 0; i < 700; i++)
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
        player.Keys.Clear();
        switch (random.Next(20))
        {
            case < 6:
                player.Buttons[0] = false;
                break;
            case < 12:
                player.Pointer = ChoosePlace();
                player.Buttons[0] = true;
                break;
            case 12:
                player.Pointer += new Vector2(random.Next(-90, 90), random.Next(-90, 90));
                break;
            case 13:
                player.Keys.Add(Key.Escape);
                break;
            case 14 when random.Next(10) == 0:
                Backend.IsPaused = !Backend.IsPaused;
                break;
            case 15 when random.Next(10) == 0:
                Backend.WindowSize = (random.Next(100, 2000), random.Next(100, 2000));
                break;
        }

        Step(random.Next(200) == 0 ? 3 : pace);
        CheckDialogs();
        CheckLine();
    }

    private Vector2 ChoosePlace()
    {
        Button[] buttons = [.. Scenes.FindAll<Button>().Where(button => button.IsInteractable)];
        return buttons.Length > 0 && random.Next(3) > 0
            ? buttons[random.Next(buttons.Length)].Layout.ScreenRect.Center
            : Screen.Size * new Vector2(random.NextSingle(), random.NextSingle());
    }

    private static void CheckDialogs() => Assert.InRange(Scenes.FindAll<HXUIModal>().Count(dialog => !dialog.IsClosing), 0, 1);

    /// <summary>Nobody can tap a line away that could not be read: before the tap it was there for a frame, and not in the dark.</summary>
    private void CheckLine()
    {
        if (GameManager.FindInstance()?.ActiveThread.Alive() is not { } thread)
        {
            line = 0;
        }
        else if (thread.STATUS is CommandThread.COMMAND_STATUS.WAITING)
        {
            framesToRead = line == thread.CommandId ? framesToRead : 0;
            line = thread.CommandId;
            if (GameUIManager.Instance.FadeScreen!.Cover is not { SceneObject.IsActive: true, Color.A: > 0.9f })
                framesToRead++;
        }
        else if (line > 0 && thread.STATUS is CommandThread.COMMAND_STATUS.PLAYING)
        {
            Assert.InRange(framesToRead, 2, int.MaxValue);
            line = 0;
        }
    }

    private void ReadToTheEnd()
    {
        Backend.IsPaused = false;
        Backend.WindowSize = (828, 1472);
        Backend.Next.Buttons[0] = false;
        Steps(60);
        int tries = 0;
        while (Scenes.FindAll<HXUIModal>().Any())
        {
            if (tries++ > 5) Assert.Fail(string.Join(",", Scenes.FindAll<HXUIModal>().Select(d => d.GetType().Name + d.IsClosing)) + GameManager.Instance.IsInGame + GameUIManager.FindInstance()?.GameUI?.Visible + " " + GameManager.Instance.ActiveThread?.CommandId + string.Join(",", Velmora.Engine.UI.Events.EventSystem.HitTest(new Vector2(750, 1386)).Select(h => h.Name)));
            Backend.Next.Keys.Add(Key.Escape);
            Step();
            Backend.Next.Keys.Clear();
            Steps(60);
        }

        if (!GameManager.Instance.IsInGame)
            Reader.Press(GameManager.Instance.HasPlaceToContinue() ? "Continue" : "Begin");

        Reader.ReadUntil(() => !GameManager.Instance.IsInGame && Scenes.FindObject("Begin") is not null);
    }
}
