using System.Collections;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Server;

namespace Velmora.Shop;

/// <summary>Tickets for a video that is watched from the menu. The story stands still until they are there.</summary>
public static class VideoBonus
{
    public static void Offer()
    {
        bool isSeen = false;
        AdManager.Instance.ShowRewardedVideo(
            () => isSeen = true,
            () => GlobalSceneManager.ShowMessageModal(MasterDataManager.I18N("NO_AD_ERROR"), "", null),
            () =>
            {
                if (isSeen)
                    AdManager.Instance.StartTask(Claim());
            });
    }

    private static IEnumerator Claim()
    {
        ServerAnswer<(int Group, int Count)> bonus = ApiManager.Instance.RequestVideoBonus();
        yield return PageRequest.Wait(bonus);
        if (bonus.Value.Count == 0)
            yield break;

        UserDataManager.Instance.CountVideoBonus();
        ModalGetTicket.ShowGetTicket(bonus.Value.Count);
    }
}
