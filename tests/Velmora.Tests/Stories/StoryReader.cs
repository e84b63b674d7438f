using System.Diagnostics;
using System.Numerics;
using System.Runtime.CompilerServices;
using Velmora.Engine.Drawing;
using Velmora.Engine.Sound;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;
using Velmora.Minigames;
using Velmora.Minigames.Challenges;
using Velmora.Scenario;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Stage;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Widgets;
using Velmora.UI.Game;
using Velmora.UI.Game.Choice;
using Velmora.UI.Game.Screens;

namespace Velmora.Tests.Stories;

/// <summary>Reads a story as a player does: it looks at the screen and taps what is there.</summary>
/// <param name="tap">Taps a point of the screen.</param>
/// <param name="wait">Lets some time pass.</param>
public sealed class StoryReader(Action<Vector2> tap, Action wait)
{
    /// <summary>No way through a test's story takes more taps.</summary>
    private const int MostTaps = 500;

    private const int LooksForEachObject = 10;

    /// <summary>No story has so many lines.</summary>
    private const int MostLines = 10_000;

    /// <summary>No picture lasts longer than so many waits without anything to tap, unless the story needs something from outside.</summary>
    private const int MostWaits = 500;

    /// <summary>What leads on, whatever is open; the first of them that can be pressed.</summary>
    private static readonly string[] WaysOn = ["ok", "WayOn", "Continue", "Begin", "Next", "Start", "Solo", "Ok", "Close", "Later", "cancel"];

    private readonly PriceWatch prices = new();
    private int waits;
    private long waitsSince;
    private int looks;

    /// <summary>What was read: "speaker: text", the options taken and the dialogs.</summary>
    public List<string> Read { get; } = [];

    /// <summary>How long the reader waits at the least. Where a server or a download takes its own time, that is <see cref="Velmora.Patience.Limit"/>.</summary>
    public TimeSpan Patience { get; init; }

    /// <summary>The option that the reader likes, by its place; the last one where there are fewer.</summary>
    public int Taste { get; set; }

    /// <summary>Options that the reader takes wherever they are offered, by how they begin.</summary>
    public IReadOnlyList<string> Wishes { get; init; } = [];

    /// <summary>Decides, in place of the taste, between so many options that can be taken.</summary>
    public Func<int, int>? Decide { get; init; }

    /// <summary>The text that waits to be read; empty while there is none.</summary>
    public static string Line =>
        GameUIManager.FindInstance() is { LockedNext: false, IsLineNew: false, GameText: { } text } ? text.GetContext() : "";

    /// <summary>Lets the game that runs play without a sound: to decode its music takes most of a frame.</summary>
    public static void StopListening() => Mixer.Main.IsPaused = true;

    /// <summary>Waits for the next text.</summary>
    public string ReadLine()
    {
        WaitUntil(() => Line.Length > 0);
        return Line;
    }

    public void WaitUntil(Func<bool> isThere, [CallerArgumentExpression(nameof(isThere))] string condition = "")
    {
        while (!isThere())
            Wait(condition);

        waits = 0;
    }

    /// <summary>Presses whatever leads on, in the story and around it, until something is the case.</summary>
    /// <param name="isThere">Whether it is.</param>
    /// <param name="wish">What a button says that goes before all others.</param>
    /// <param name="condition">The first argument as it is written.</param>
    public void GoOnUntil(Func<bool> isThere, string? wish = null, [CallerArgumentExpression(nameof(isThere))] string condition = "")
    {
        for (int taps = 0; !isThere();)
        {
            if (FindWayOn(wish) is { } point)
            {
                if (++taps > MostTaps)
                    throw new InvalidOperationException($"The way leads round in circles, past \"{Line}\".");

                waits = 0;
                Tap(point);
            }
            else
            {
                Wait(condition);
            }
        }
    }

    /// <summary>Presses the button of this name, as soon as it can be pressed and stands still.</summary>
    public void Press(string name) => Press(button => button.Name == name, name);

    /// <summary>Chooses another language on the title page, by how that calls itself.</summary>
    public void ChangeLanguage(string name)
    {
        Press("Language");
        Press(button => button.SceneObject.GetComponentBelow<Label>()?.Text.StartsWith(name, StringComparison.Ordinal) == true, name);
        Press("ok");
    }

    private void Press(Func<Button, bool> isWanted, string name)
    {
        // What is still moving in would slip away from under the finger.
        Vector2? place = Look();
        for (Vector2? before = null; place is null || place != before; place = Look())
        {
            before = place;
            Wait($"a button \"{name}\"");
        }

        waits = 0;
        Tap(place.Value);

        Vector2? Look() => Scenes.FindAll<Button>().Where(isWanted).Select(Find).FirstOrDefault(found => found is not null);
    }

    /// <summary>Goes on until something is the case.</summary>
    public void ReadUntil(Func<bool> isThere, [CallerArgumentExpression(nameof(isThere))] string condition = "")
    {
        while (!isThere())
        {
            if (!Act())
                Wait(condition);
        }
    }

    /// <summary>Taps a point, and looks what that costs.</summary>
    public void Tap(Vector2 point)
    {
        prices.Tap(point);
        tap(point);
    }

    /// <summary>Writes down what has come after all that was agreed to.</summary>
    public void Note(string deed)
    {
        // Whoever waits for a partner may take the same option again.
        if (deed[0] != '(' && deed != Read.LastOrDefault())
            prices.GoOn();

        Read.Add(deed);
    }

    /// <summary>Does what the screen asks for; false when it asks for nothing.</summary>
    public bool Act()
    {
        if (FindTarget() is not var (what, point))
            return false;

        if (Read.Count > MostLines)
            throw new InvalidOperationException($"The story leads round in circles, past \"{what}\".");

        waits = 0;
        Note(what);
        Tap(point);
        return true;
    }

    private void Wait(string condition)
    {
        if (waits++ == 0)
            waitsSince = Stopwatch.GetTimestamp();

        wait();
        if (waits > MostWaits && Stopwatch.GetElapsedTime(waitsSince) > Patience)
            throw new InvalidOperationException($"Nothing more happens after \"{Read.LastOrDefault()}\", and the reader waits for this: {condition}");
    }

    private Vector2? FindWayOn(string? wish)
    {
        Button[] buttons = [.. Scenes.FindAll<Button>().Where(button => Find(button) is not null)];
        Button? way = Array.Find(buttons, button => wish is not null && button.SceneObject.GetComponentBelow<Label>()?.Text == wish)
            ?? WaysOn.Select(name => Array.Find(buttons, button => button.Name == name)).FirstOrDefault(button => button is not null);
        if (way is not null)
            return Find(way);

        if (Scenes.FindAll<ChoiceBtnItem>().ToArray() is { Length: > 0 } options)
            return Array.TrueForAll(options, option => option.IsFinishAnim) ? Find(options[Math.Min(Taste, options.Length - 1)].ChoiceBtn) : null;

        return Line.Length > 0 && GameManager.Instance.ActiveThread is { STATUS: CommandThread.COMMAND_STATUS.WAITING }
            ? Screen.Size * new Vector2(0.5f, 0.6f)
            : null;
    }

    private (string What, Vector2 Point)? FindTarget()
    {
        if (GameUIManager.FindInstance() is not { LockedNext: false, IsLineNew: false } ui || GameManager.Instance.ActiveThread.Alive() is not { } thread)
            return null;

        if (GameUIManager.IsShowModal<HXUIModal>())
            return Find(Scenes.FindAll<Button>().FirstOrDefault(button => button.Name == "ok")) is { } ok ? ("(dialog)", ok) : null;

        if (Scenes.Find<GameOverPageWindow>() is { } end)
            return Find(end.SceneObject.Child<Button>("Continue")) is { } back ? (end.Purses!.IsActive ? "(game over with a price)" : "(game over)", back) : null;

        if (Scenes.FindAll<ChoiceBtnItem>().ToArray() is { Length: > 0 } options)
        {
            if (Decide is not null)
            {
                if (!Array.TrueForAll(options, option => option.IsFinishAnim))
                    return null;

                options = Array.FindAll(options, option => Find(option.ChoiceBtn) is not null);
                if (options.Length == 0)
                    return null;

                options = [options[Decide(options.Length)]];
            }

            ChoiceBtnItem liked = Array.Find(options, option => Wishes.Any(option.ChoiceText!.Text.StartsWith))
                ?? options[Math.Min(Taste, options.Length - 1)];
            return Find(liked.ChoiceBtn) is { } option ? ($"> {liked.ChoiceText!.Text}", option) : null;
        }

        if (FindMinigame(thread) is { } game)
            return game;

        // A line that goes by itself needs no tap.
        bool goesOn = thread is { AutoPlayMode: not CommandThread.AutoMode.AUTO_DISABLED, PausedAutoMode: false };
        if (thread.STATUS is CommandThread.COMMAND_STATUS.WAITING && !goesOn)
            return ($"{ui.GameText!.GetSpeakerName()}: {ui.GameText.GetContext()}", Screen.Size * new Vector2(0.5f, 0.6f));

        if (CommandThread.GetCommand(thread.CommandId, thread.Commands) is not ChoiceStartCommand { IsObjectChoice: true } choice)
            return null;

        // One thing after the other, until the story is content. A finger that never rests presses nothing new.
        if (++looks % LooksForEachObject != 0)
            return null;

        string touched = choice.Options[looks / LooksForEachObject % choice.Options.Count].Text;
        return ($"> {touched}", OnScreen(touched));
    }

    /// <summary>The reader knows every code, and is quick.</summary>
    private static (string What, Vector2 Point)? FindMinigame(CommandThread thread)
    {
        if (CommandThread.GetCommand(thread.CommandId, thread.Commands) is CryptographStartCommand asked
            && Scenes.Find<CryptographPageWindow>() is { } page)
        {
            CryptoDiallockItem? wrong = page.DiallockItems.Zip(asked.DialLockCode).FirstOrDefault(dial => dial.First.Value != dial.Second).First;
            Button? button = (wrong?.SceneObject ?? page.SceneObject).Find(wrong is null ? "Ok" : "Up")!.GetComponent<Button>();
            return Find(button) is { } place ? (wrong is null ? "(lock)" : "(dial)", place) : null;
        }

        bool isMoment = Scenes.Find<CircleGauge>() is { IsSweeping: true, IsSuccess: true } || Scenes.Find<QTEBarrageItem>() is { IsPlaying: true };
        return isMoment ? ("(challenge)", Screen.Size / 2) : null;
    }

    /// <summary>Where a button can be tapped; none while it does not react or something lies over it.</summary>
    public static Vector2? Find(Button? button)
    {
        if (button is not { IsInteractable: true })
            return null;

        Vector2 centre = button.Layout.ScreenRect.Center;
        return EventSystem.FindHandler<IPointerClick>(EventSystem.HitTest(centre).FirstOrDefault()?.SceneObject) == button.SceneObject
            ? centre
            : null;
    }

    /// <summary>Where an object of the stage is to be seen.</summary>
    private static Vector2 OnScreen(string name)
    {
        Vector2 fromCentre = CanvasManager.GetObjectPosScale(name).Pos - (new Vector2(CanvasManager.Width, CanvasManager.Height) / 2);
        return (Screen.Size / 2) + (fromCentre * Screen.Height / CanvasManager.Height);
    }
}
