/*
 * Leads from the offer through a video to the reward. The button starts AdManager, whose callbacks
 * choose between ClaimBonus, which asks the server, and an end without a gift. While the dialog
 * lives, these ways meet in End, which closes it and reports to OnFinished.
 */
using System.Collections;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.UI;
using Velmora.Server;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;

namespace Velmora.Shop;

/// <summary>Offers tickets for a video after a chapter.</summary>
public sealed class ModalTicketBounusAd : HXUIModal
{
    public SceneObject? SafeArea { get; set; }

    public Label? NumText { get; set; }

    /// <summary>How many tickets are offered.</summary>
    public int TicketNum { get; set => NumText!.Text = $"x{field = value}"; }

    /// <summary>Hears once what was given: the group and the number, both 0 for nothing.</summary>
    public Action<int, int>? OnFinished { get; set; }

    /// <summary>True from the start of the video until its reward has come; meanwhile no button counts.</summary>
    public bool ShowingAd { get; private set; }

    private void OnAdvertisementButton()
    {
        if (ShowingAd || IsClosing)
            return;

        // Set before the call, because AdManager may report failure from within it.
        ShowingAd = true;
        SafeArea!.IsActive = false;
        bool isSeen = false;
        // AdManager calls the first action before onClosed, so isSeen is settled when it is read
        // there. After onFailed neither of the others comes.
        AdManager.Instance.ShowRewardedVideo(() => isSeen = true, onFailed: ApologizeAndEnd, onClosed: () =>
        {
            // The video also ends when the scene changes, and this dialog may be gone by then.
            if (this.Alive() is null)
                return;

            if (isSeen)
                StartTask(ClaimBonus());
            else
                End(0, 0);
        });
    }

    private void OnClickNoThanks()
    {
        if (!ShowingAd)
            End(0, 0);
    }

    private IEnumerator ClaimBonus()
    {
        // The request needs the loaded story and the saved place in it; lacking either, nothing is
        // claimed.
        if (GameManager.Instance.LoadedPlovraData is not { } plovra || UserDataManager.Instance.UserScenarioSaveDataIndividual is not { } place)
        {
            End(0, 0);
            yield break;
        }

        ServerAnswer<(int Group, int Count)> bonus =
            ApiManager.Instance.RequestScenarioTicketBonusAdRequest(plovra.PlovraId, place.EpisodeId, place.ChapterId);
        yield return GlobalSceneManager.Busily(bonus, hideOtherModals: false);
        End(bonus.Value.Group, bonus.Value.Count);
    }

    /// <summary>
    /// ShowingAd stays true until the message is confirmed, so the buttons beneath it do nothing
    /// meanwhile.
    /// </summary>
    private void ApologizeAndEnd() => ModalMessage.Show(new()
    {
        [ModalMessage.PARAM_MESSAGE_TEXT] = MasterDataManager.I18N("NO_AD_ERROR"),
        [ModalMessage.PARAM_CALLBACK_OK] = (Action)(() => End(0, 0)),
    });

    private void End(int assetGroupId, int assetNum)
    {
        ShowingAd = false;
        Close(() => OnFinished?.Invoke(assetGroupId, assetNum));
    }
}
