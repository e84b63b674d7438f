using System.Numerics;
using Velmora.Core.Configuration;
using Velmora.Core.Constants;
using Velmora.Engine.Drawing;
using Velmora.Engine.Tests;
using Velmora.Scenario;
using Velmora.UI.Game;

namespace Velmora.Tests.Stories;

/// <summary>Reads the sample story from its title page on.</summary>
public sealed class LastLampTests : EngineTest
{
    private readonly List<string> mistakes = [];
    private int flashes;
    private bool isLit = true;

    public LastLampTests()
    {
        Log.Written += entry =>
        {
            if (entry.Kind is LogKind.Error or LogKind.Exception)
                mistakes.Add(entry.Message);
        };
        SystemLanguage.Code = "en";
        MVPConfigAsset.ChosenStory = "story.velmora.lastlamp";
        GlobalSceneManager.StartScene = SceneNames.Title;
        Scenes.Load(SceneNames.Global);
    }

    [Theory]
    [InlineData(1, "Gran, show me", 0, "I’ll row", "Buy", "The good cup", "Open", "“Your van")]
    [InlineData(2, "See you in", 1, "Put them back", "Sea pinks", "Leave it", "“There’s a boat")]
    [InlineData(3, "Put the notebooks", 1, "Put them back", "Tea, in TEA", "Open", "“Biscuit")]
    public void Every_ending_can_be_reached(int ending, string lastWish, int taste, params string[] wishes)
    {
        string[] ends = ["He was at the sink.", "Ninety days at a time", "He was asleep by one."];
        bool isTold = false;
        var reader = new StoryReader(Tap, () => Step(0.1f)) { Taste = taste, Wishes = [lastWish, .. wishes] };

        reader.Press("Begin");
        reader.ReadUntil(() =>
        {
            isTold |= GameManager.Instance.GetScenarioFlag($"CFLG_ending=={ending}");
            return reader.Read.Count > 0 && Scenes.FindObject("TitlePage") is not null;
        });

        Assert.True(isTold);
        Assert.Equal([ends[ending - 1]], ends.Where(end => reader.Read.Exists(line => line.Contains(end))));
        Assert.All(wishes.Append(lastWish), wish => Assert.Contains(reader.Read, line => line.StartsWith($"> {wish}")));
        Assert.Empty(mistakes);
    }

    /// <summary>On two roads that meet most lines between them: who taps twice reads the same as who taps once.</summary>
    [Theory]
    [InlineData(0, "I’ll row", "Buy", "The good cup", "Open", "Put the notebooks")]
    [InlineData(1, "Put them back", "Sea pinks", "Leave it", "See you in")]
    public void Impatient_readers_miss_nothing(int taste, params string[] wishes)
    {
        // The readers who look for the endings listen.
        StoryReader.StopListening();
        List<string> calm = Read(Tap);
        List<string> impatient = Read(point =>
        {
            bool isLine = GameManager.Instance.ActiveThread.Alive() is { STATUS: CommandThread.COMMAND_STATUS.WAITING };
            Tap(point);
            if (isLine)
                Tap(point);
        });

        Assert.Equal(calm, impatient);

        List<string> Read(Action<Vector2> tap)
        {
            var reader = new StoryReader(tap, () => Step(0.1f)) { Taste = taste, Wishes = wishes };
            reader.Press("Begin");
            reader.ReadUntil(() => reader.Read.Count > 0 && Scenes.FindObject("TitlePage") is not null);
            return [.. reader.Read.Where(line => line != "(dialog)")];
        }
    }

    /// <summary>The window appears, says short-long, short-long-long, and later twelve signs more; each time it comes back to rest.</summary>
    [Fact]
    public void No_tap_cuts_the_windows_signals_short()
    {
        var reader = new StoryReader(
            point =>
            {
                TapAndWatch(point);
                TapAndWatch(point);
            },
            () => TapAndWatch(Screen.Size * 0.6f))
        { Patience = Patience.Limit };

        reader.Press("Begin");
        reader.ReadUntil(() => GameUIManager.FindInstance()?.GameText?.GetContext().Contains("went dark") == true);
        Assert.Equal(1 + (5 + 1) + (12 + 1), flashes);
    }

    private void TapAndWatch(Vector2 point)
    {
        Press(point);
        Watch();
        Release();
        Watch();
    }

    private void Watch()
    {
        if (Scenes.FindObject("light") is not { } window)
            return;

        bool wasLit = isLit;
        isLit = window.GetComponentsBelow<SpriteRenderer>().Any(picture => picture.Color.A > 0.5f);
        if (isLit && !wasLit)
            flashes++;
    }
}
