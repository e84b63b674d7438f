using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;

namespace Velmora.Tests.UI;

public sealed class MessageTests : InterfaceTest
{
    private readonly List<string> answers = [];

    [Fact]
    public void The_first_button_counts_and_its_action_runs_when_the_dialog_has_gone()
    {
        ModalMessage dialog = Show(new()
        {
            ["message"] = "Leave?",
            ["cbOk"] = () => answers.Add("ok"),
            ["cbCancel"] = () => answers.Add("cancel"),
        });
        Find<Button>(dialog, "cancel").Click.Raise();
        Find<Button>(dialog, "ok").Click.Raise();
        Assert.Empty(answers);

        Steps(20);
        Assert.Equal(["cancel", "closed"], answers);
        Assert.True(dialog.IsDestroyed);
    }

    [Theory]
    [InlineData(true, "cancel")]
    [InlineData(false, "ok")]
    public void The_back_key_cancels_or_else_agrees(bool canCancel, string expected)
    {
        Manager.ModalLayer!.AddComponent<Canvas>();
        Show(new() { ["cbOk"] = () => answers.Add("ok"), ["cbCancel"] = canCancel ? () => answers.Add("cancel") : null });

        Backend.Next.Keys.Add(Key.Escape);
        Step();
        Backend.Next.Keys.Clear();
        Steps(20);
        Assert.Equal([expected, "closed"], answers);
    }

    [Theory]
    [InlineData(false, "ok")]
    [InlineData(true, "cancel")]
    public void Keys_begin_with_what_loses_nothing(bool isFarewell, string expected)
    {
        Manager.ModalLayer!.AddComponent<Canvas>();
        Backend.Next.Keys.Add(Key.Down);
        Step();
        Backend.Next.Keys.Clear();
        Show(new() { ["cbCancel"] = ModalMessage.JustClose, ["isFarewell"] = isFarewell });
        Steps(20);
        Assert.Equal(expected, EventSystem.Chosen?.Name);
    }

    [Fact]
    public void Only_what_was_given_shows()
    {
        ModalMessage dialog = Show(new() { ["message"] = "Done.", ["cbCancel"] = null, ["okBtnText"] = "Fine" });

        Assert.False(Find<Button>(dialog, "cancel").SceneObject.IsActive);
        Assert.False(Find<Label>(dialog, "DialogTitleText").SceneObject.IsActive);
        Assert.Equal("Fine", Find<Button>(dialog, "ok").SceneObject.GetComponentBelow<Label>()!.Text);
    }

    [Theory]
    [InlineData(false, new[] { "hidden" })]
    [InlineData(true, new[] { "hidden", "closed" })]
    public void A_dialog_over_it_hides_it_or_closes_it_for_good(bool closes, string[] expected)
    {
        ModalMessage dialog = Show(new()
        {
            ["cbOk"] = () => answers.Add("ok"),
            ["cbDisable"] = () => answers.Add("hidden"),
            ["disableHide"] = closes,
        });
        HXUIModal cover = MakeUnit<HXUIModal>(Manager.ModalLayer);
        UIManager.ShowModal(cover);
        Assert.Equal(expected, answers);

        cover.Hide();
        Assert.Equal(!closes, UIManager.IsActiveModal<ModalMessage>());
        Assert.Equal(closes, dialog.IsDestroyed);
    }

    private static T Find<T>(HXUIBase unit, string name)
        where T : Component => unit.SceneObject.Find(name)!.GetComponent<T>()!;

    private ModalMessage Show(UIParameters parameters)
    {
        ModalMessage dialog = UIManager.ShowModal<ModalMessage>("Modals/ModalMessage", parameters, _ => answers.Add("closed"))!;
        Steps(2);
        return dialog;
    }
}
