using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI.Controls;
using Velmora.UI.Game.Choice;
using Velmora.UI.Game.Screens;

namespace Velmora.Tests.Stories;

/// <summary>Somebody taps through the text five times a second, always in one place. What comes up there has a price.</summary>
public sealed class FastFingerTests : ServedStoryTest
{
    private static readonly string[] Chapters =
    [
        """
        () One.
        () Two.
        choice
        {
        Buy the lamp @if(lamp)
        Buy the boat @if(boat)
        Walk on
        }
        () Three.
        check_point(pier)
        () Four.
        if(exp:EFLG_fallen==0)
        {
        set_expression(EFLG_fallen = 1)
        game_over(revert:pier, skip:shore)
        }
        check_point(shore)
        () Five.
        """,
        "() Six.",
    ];

    public FastFingerTests()
        : base(
            "story.fast",
            """{ "start": { "rubies": 50, "tickets": 50 } }""",
            """
            {
              "id": 80, "products": [{ "key": "lamp", "rubies": 7 }, { "key": "boat", "rubies": 7 }],
              "prices": { "continue": { "tickets": 2 }, "skip": { "tickets": 3 } }
            }
            """,
            Chapters)
    {
    }

    private string Purse => $"{Read("select rubies from accounts")} {Read("select tickets from accounts")}";

    /// <param name="height">Where the finger taps, as a part of the screen's height: on one of the things for sale.</param>
    [Theory]
    [InlineData(0.1f)]
    [InlineData(0.2f)]
    [InlineData(0.5f)]
    [InlineData(0.6f)]
    public void A_finger_that_taps_on_pays_for_nothing_until_it_has_rested(float height)
    {
        StartGame();
        Vector2 place = Screen.Size * new Vector2(0.5f, height);
        ReadTo("One.");
        TapOn(place, until: () => Scenes.Find<ChoiceSelectPageWindow>() is not null);

        ReadTo("Three.");
        TapOn(place, until: () => Button("Skip") is not null);
        Assert.Equal("50 50", Purse);

        Reader.Press("Continue");
        Reader.WaitUntil(() => Purse == "50 48");

        Reader.GoOnUntil(() => StoryReader.Find(Button("WayOn")) is not null);
        TapOn(Button("WayOn")!.Layout.ScreenRect.Center, until: () => Scenes.Find<GameClearUI>()!.Price!.SceneObject.IsActive);
        Assert.Equal("50 48", Purse);

        ReadTo("Six.");
        Assert.Equal("50 47", Purse);
    }

    [Fact]
    public void Whoever_taps_on_from_the_title_turns_the_first_lines()
    {
        StartGame();
        ReadTo("One.");
        GameManager.Instance.BackToHome();
        Reader.WaitUntil(() => StoryReader.Find(Button("Continue")) is not null);
        TapOn(Button("Continue")!.Layout.ScreenRect.Center, until: () => Scenes.Find<ChoiceSelectPageWindow>() is not null);
    }

    private static Button? Button(string name) => Scenes.FindAll<Button>().FirstOrDefault(button => button.Name == name);

    /// <summary>Taps until something comes up, and a few times more, which change nothing.</summary>
    private void TapOn(Vector2 place, Func<bool> until)
    {
        Reader.WaitUntil(() =>
        {
            Tap(place);
            return until();
        });

        for (int i = 0; i < 20; i++)
        {
            Pass();
            Step(0.07f);
            Tap(place);
        }

        Assert.True(until());
    }
}
