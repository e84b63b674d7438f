using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Effects;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;

namespace Velmora.Tests.UI;

public sealed class ModalTests : InterfaceTest
{
    /// <summary>A dialog that goes when it is covered, like a balloon that explains something.</summary>
    private sealed class Balloon : HXUIModal
    {
        public override void OnCovered() => Hide();
    }

    [Fact]
    public void The_last_dialog_is_in_front_and_brings_the_one_behind_it_back()
    {
        HXUIModal first = Show<HXUIModal>();
        HXUIModal second = Show<HXUIModal>();

        Assert.Equal((1, 2), (first.Order, second.Order));
        Assert.False(first.IsInSight);
        Assert.False(Manager.MainCanvas!.TakesInput);

        second.Hide();
        Assert.True(first.IsInSight);
        Assert.False(Manager.MainCanvas.TakesInput);

        first.Hide();
        Assert.True(Manager.MainCanvas.TakesInput);
        Assert.Equal(1, Show<HXUIModal>().Order);
    }

    [Fact]
    public void A_dialog_that_leaves_when_it_is_hidden_brings_nothing_back()
    {
        HXUIModal first = Show<HXUIModal>();
        Show<Balloon>(hidesOthers: false);
        HXUIModal last = Show<HXUIModal>();

        Assert.False(UIManager.IsShowModal<Balloon>());
        Assert.False(first.IsInSight);
        Assert.True(last.IsInSight);
    }

    [Fact]
    public void Behind_a_dialog_it_stays_dim_while_a_notice_stands_in_front_of_that()
    {
        var camera = new SceneObject("camera");
        Manager.UICamera = camera.AddComponent<Camera>();
        OverlayEffect dimness = camera.AddComponent<OverlayEffect>();
        camera.AddComponent<BlurEffect>();
        camera.AddComponent<ModalBackdrop>();
        HXUIModal dialog = Show<HXUIModal>();
        HXUIModal notice = MakeUnit<HXUIModal>(Manager.ModalLayer);
        (notice.OverlayType, notice.HideOtherModals) = (HXUIBase.OverlayMode.NONE, false);
        UIManager.ShowModal(notice);
        Steps(30);
        Assert.True(dimness.Enabled);

        dialog.Hide();
        Steps(30);
        Assert.False(dimness.Enabled);
    }

    /// <summary>In the shop no dialog hides another one.</summary>
    [Theory]
    [InlineData(GlobalSceneManager.ModalHidingOverride.DISABLED)]
    [InlineData(GlobalSceneManager.ModalHidingOverride.FALSE)]
    public void A_sign_that_the_game_is_busy_comes_behind_what_the_player_has_to_close(GlobalSceneManager.ModalHidingOverride hiding)
    {
        GlobalSceneManager.OverrideBackHidingModals = hiding;
        HXUIModal shop = Show<HXUIModal>();
        HXUIModal message = Show<HXUIModal>();
        message.IsAwaited = true;
        HXUIModal sign = Show<ModalLoading>();
        Assert.Equal((true, false), (message.IsInSight, sign.IsInSight));

        message.Hide();
        Assert.True(sign.IsInSight);
        Assert.Equal((1, 2), (shop.Order, sign.Order));

        // What is on its way out needs no answer any more.
        message = MakeUnit<HXUIModal>(Manager.ModalLayer);
        (message.IsAwaited, message.effectType) = (true, HXUIModal.EffectType.FADE);
        UIManager.ShowModal(message);
        message.Hide();
        Assert.True(Show<ModalLoading>().IsInSight);
    }

    [Fact]
    public void While_hiding_is_forbidden_all_dialogs_stay()
    {
        HXUIModal first = Show<HXUIModal>();
        GlobalSceneManager.OverrideBackHidingModals = GlobalSceneManager.ModalHidingOverride.FALSE;
        Show<HXUIModal>();
        UIManager.CloseAllModals();

        Assert.True(first.IsInSight);
    }

    [Fact]
    public void A_closing_dialog_ends_once_whoever_else_closes_it()
    {
        int ends = 0;
        HXUIModal modal = MakeUnit<HXUIModal>(Manager.ModalLayer);
        modal.effectType = HXUIModal.EffectType.FADE;
        UIManager.ShowModal(modal, null, _ =>
        {
            ends++;
            UIManager.CloseAllModals();
        });

        modal.Hide();
        modal.Hide();
        Step();
        Assert.Equal((0, true), (ends, modal.IsClosing));

        Steps(30);
        Assert.Equal((1, true), (ends, modal.IsDestroyed));
    }

    [Fact]
    public void A_dialog_that_is_covered_while_it_closes_answers_at_once()
    {
        bool hasEnded = false;
        HXUIModal modal = MakeUnit<HXUIModal>(Manager.ModalLayer);
        modal.effectType = HXUIModal.EffectType.BOUNCE;
        UIManager.ShowModal(modal, null, _ => hasEnded = true);
        modal.Hide();
        Show<HXUIModal>();

        Assert.True(hasEnded);
    }

    [Fact]
    public void A_dialog_that_is_hidden_behind_another_ends_at_once()
    {
        HXUIModal loading = MakeUnit<HXUIModal>(Manager.ModalLayer);
        loading.effectType = HXUIModal.EffectType.FADE;
        UIManager.ShowModal(loading);
        HXUIModal error = Show<HXUIModal>();
        loading.Hide();
        Assert.False(UIManager.IsShowModal<HXUIModal>() && loading.IsInSight);

        error.Hide();
        Assert.False(UIManager.IsShowModal<HXUIModal>());
    }

    [Fact]
    public void A_dialog_goes_even_when_its_answer_fails()
    {
        HXUIModal modal = Show<HXUIModal>();
        modal.Initialize(null, _ => throw new InvalidOperationException("The answer fails."));
        Assert.Throws<InvalidOperationException>(modal.Hide);
        Step();

        Assert.True(modal.IsDestroyed);
        Assert.True(Manager.MainCanvas!.TakesInput);
    }

    [Fact]
    public void A_message_waits_until_somebody_can_show_it()
    {
        GlobalSceneManager.ShowMessageModal("too early", "", null);
        Assert.Equal(["too early"], new FakeDialogs().Messages);
    }

    private HXUIModal Show<T>(bool hidesOthers = true)
        where T : HXUIModal, new()
    {
        T modal = MakeUnit<T>(Manager.ModalLayer);
        modal.HideOtherModals = hidesOthers;
        return UIManager.ShowModal(modal);
    }
}
