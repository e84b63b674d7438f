/*
 * Opens pages and dialogs and proves that keys alone reach each control that a finger could press.
 * Walk opens a page and, for each window size, collects the controls with FindThings, then goes
 * round them with the arrow keys and again with Tab. All of this reads EventSystem.Chosen, the
 * control that has the ring at the moment. The other tests follow short paths of keys, to options,
 * to the number of a present or into a text field.
 */
using Velmora.Core.Constants;
using Velmora.Data.User;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;
using Velmora.Engine.UI.Keys;
using Velmora.Engine.UI.TextFields;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Shop.Presents;
using Velmora.Tests.Server;
using Velmora.Tests.UI.Game;
using Velmora.UI.Dialogs;
using Velmora.UI.Endings;
using Velmora.UI.Framework;
using Velmora.UI.Game.Menu;
using Velmora.UI.Login;

namespace Velmora.Tests.UI;

/// <summary>Whoever has no mouse comes to everything that a finger can press, on pages and dialogs of each kind.</summary>
public sealed class KeyboardTests : EpisodeTest
{
    /// <summary>No page has so many things that it takes more presses to come by each of them.</summary>
    private const int MostPresses = 3000;

    /// <summary>Odd sizes, at which no place on the screen is a whole number.</summary>
    private static readonly (int Width, int Height)[] Windows = [(516, 918), (611, 1013), (1280, 720)];

    [Fact]
    public void Language() => Walk(() => LanguageChoice.Show(_ => { }, allowHide: true));

    [Fact]
    public void Sound() => Walk(() => ModalCommonMenuSetting.Show());

    [Fact]
    public void Menu() => Walk(() => ModalCommonMenu.Show());

    [Fact]
    public void Licences()
    {
        // Writes a file of its own, so that the walk does not depend on the build. A form feed
        // starts each work, followed by its title, an empty line and its terms.
        File.WriteAllText(ModalLicences.TextFile, string.Concat(Enumerable.Range(1, 12).Select(work => $"\fWork {work}\n\nIts terms")));
        Walk(() => ModalLicences.Show());
    }

    [Fact]
    public void Endings()
    {
        Make<FakeServer>();
        Walk(() =>
        {
            UI.OpenEndingList(onResult: null);
            // The list has to be in the scene before it can be found and given its three entries.
            Steps(10);
            Scenes.Find<EndingListManager>()!.SetCount(3, _ => { });
        });
    }

    [Fact]
    public void A_lock_with_hints() => Walk(() => UI.OpenCryptograph(
        new()
        {
            IsInputPerson = true,
            IsSoloPlay = true,
            DiallockData = ["A", "B", "C"],
            DiallockCode = "C,A,B",
            HintDataList = [new() { HintText = "Look up." }],
        },
        _ => { },
        () => { }));

    [Fact]
    public void A_present() => Walk(() => ModalPresent.Show(isRuby: true));

    [Fact]
    public void A_choice_with_options_that_are_locked()
    {
        Game.LoadedSaveData = new UserSaveData(Path.Combine(AppPaths.Data, "save")) { CommandId = 1 };
        var choice = new ChoiceStartCommand { End = new() };
        // The two conditions exclude each other, so the choice never has both options open.
        foreach (string flag in (string[])["CFLG_wings==1", "CFLG_wings==0"])
            choice.Options.Add(new() { End = choice.End, Text = "Fly", FlagName = flag });

        Walk(() => UI.OpenChoiceSelect(choice, PlayType.Solo, false, 0, []));
    }

    [Fact]
    public void Whoever_reads_on_by_keys_comes_to_the_options_and_not_past_them_to_the_next_page()
    {
        // A key comes first, so that the options open for a player who is reading by keys.
        Go(Key.Enter);
        UI.OpenChoiceSelect(Choices.Make([.. Enumerable.Repeat("text", 9)]), PlayType.Solo, false, 0, []);
        Steps(90);
        Assert.Equal("ChoiceBtn", EventSystem.Chosen?.Name);
    }

    [Fact]
    public void Whoever_takes_an_option_by_its_digit_is_no_longer_at_the_menu()
    {
        UI.OpenChoiceSelect(Choices.Make("Stay", "Go"), PlayType.Solo, false, 0, []);
        Steps(90);
        Go(Key.Down);
        Go(Key.Up);
        // Down and Up have brought the ring to a control that is marked Aside, the menu. Without
        // this check the null below would prove nothing.
        Assert.Equal(ControlKeys.Aside, EventSystem.Chosen?.Keys);

        Go(Key.Digit2);
        Assert.Null(EventSystem.Chosen);
    }

    [Fact]
    public void The_number_of_a_present_turns_only_while_it_has_the_ring()
    {
        ModalPresent.Show(isRuby: true);
        Steps(90);
        PresentPickerItem number = Scenes.Find<PresentPickerItem>()!;
        // Moves the ring off the number, so that the next Down cannot turn it and it stays at 10.
        while (EventSystem.Chosen?.Name != "BtnCancel")
            Go(Key.Tab);

        Go(Key.Down);
        Assert.Equal(10, number.Value);

        // Up only brings the ring back to the number. The Down after it is the one that turns 10
        // into 11.
        Go(Key.Up);
        Go(Key.Down);
        Assert.Equal((number, 11), (EventSystem.Chosen, number.Value));
    }

    [Theory]
    [InlineData("InputNamePage")]
    [InlineData("AvatarCharacterInputNamePage")]
    [InlineData("FirstQuestionnairePage")]
    [InlineData("MatchingFindPage")]
    public void Letters_find_the_field_of_a_page_without_a_press(string page)
    {
        SceneObject opened = TemplateManager.LoadTemplate("Windows/" + page, UI.UILayer!)!;
        Steps(2);
        // Nothing has been tapped or chosen by the test, so the page itself must lead the typed
        // text to its field.
        Backend.Next.Text = "12";
        Step();
        Assert.Equal("12", opened.GetComponentBelow<InputField>()!.Text);
    }

    /// <summary>
    /// The walk presses only arrows and Tab, which move the ring and confirm nothing. That is why
    /// the tests above can pass callbacks that do nothing.
    /// </summary>
    private void Walk(Action open)
    {
        open();
        Steps(90);
        foreach ((int, int) window in Windows)
        {
            Backend.WindowSize = window;
            Steps(2);
            // Collected anew for each size, as a control may be covered or out of view at one size
            // and not at another.
            HashSet<Control> things = FindThings();
            // With a single control the walk would succeed without moving at all.
            Assert.True(things.Count > 1);
            Walk(things, Key.Up, Key.Down, Key.Left, Key.Right);
            Walk(things, Key.Tab);
        }
    }

    /// <summary>
    /// Comes by everything, again and again. At each thing the keys take turns, so that in the end all have been tried everywhere: whatever
    /// leads to where there is no way back has done so.
    /// </summary>
    private void Walk(HashSet<Control> things, params Key[] keys)
    {
        // Counts the visits to each control over all rounds, which picks the next key there. With
        // the four arrows the first visit gives 1 % 4, so Down, then come Left and Right, and the
        // fourth gives 4 % 4 = 0, so Up. With Tab alone the index is always 0.
        Dictionary<Control, int> turns = [];
        // Puts the ring somewhere, since the loop below needs a chosen control to start from.
        Go(Key.Tab);
        // There is one round more than there are keys. Each round visits every control at least
        // once, so with four arrows each is left at least five times and all four have been tried
        // there.
        for (int round = 0; round <= keys.Length; round++)
        {
            HashSet<Control> left = [.. things];
            for (int presses = 0; left.Count > 0; presses++)
            {
                Control at = EventSystem.Chosen!;
                left.Remove(at);
                // The count starts again in each round. Keys that lead into a circle without a way
                // out end here, and the message names the controls that were not reached.
                Assert.False(presses > MostPresses, $"In {Screen.Size} {string.Join(", ", keys)} lead from {Describe(at)} no more to {string.Join(", ", left.Select(Describe))}");
                turns[at] = turns.GetValueOrDefault(at) + 1;
                Go(keys[turns[at] % keys.Length]);
            }
        }
    }

    /// <summary>Presses a key, and lets lists scroll.</summary>
    private void Go(Key key) => Type(key, pause: 0.5f);

    /// <summary>All that a finger can press that scrolls through the lists.</summary>
    private HashSet<Control> FindThings()
    {
        HashSet<Control> found = [];
        // Nine places from top to bottom or back. An eighth is exact in binary, so the sum hits 1
        // precisely and the end of the list is not missed.
        for (float place = 0; place <= 1; place += 0.125f)
        {
            foreach (ScrollView list in Scenes.FindAll<ScrollView>().Where(list => list.Vertical))
                list.Position = new(0, place);

            // The lists need a frame to move before the hit test can see what lies in view.
            // Controls seen at several places count once in the set.
            Step();
            found.UnionWith(Scenes.FindAll<Control>().Where(CanBePressed));
        }

        return found;
    }

    /// <summary>What fills the view is the ground that the things lie on.</summary>
    private static bool CanBePressed(Control control)
    {
        Rect place = control.Layout.ScreenRect;
        SceneObject? hit = EventSystem.HitTest(place.Center).FirstOrDefault()?.SceneObject;
        // Climbs from the topmost thing at the centre to the first control that keys may reach, so
        // a label on a button leads to the button. If something else covers the control, the climb
        // ends elsewhere or at null, and the control does not count.
        while (hit?.GetComponent<Control>() is null or { Keys: ControlKeys.Never } && hit is not null)
            hit = hit.Parent;

        return control.IsInteractable && hit == control.SceneObject && place.Width < Screen.Width;
    }

    private static string Describe(Control control) => $"{control.Name} \"{control.SceneObject.GetComponentBelow<Label>()?.Text}\"";
}
