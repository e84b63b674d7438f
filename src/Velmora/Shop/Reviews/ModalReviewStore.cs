using Velmora.Core.Constants.Server;
using Velmora.Data.User;
using Velmora.UI.Framework;

namespace Velmora.Shop.Reviews;

/// <summary>Asks once for a word in the store, whose page opens in the browser.</summary>
public sealed class ModalReviewStore : HXUIModal
{
    /// <summary>False once the player was asked, and where there is no store to speak of.</summary>
    public static bool IsOpenPopup() =>
        !UserDataManager.Instance.UserLocal.IsStoreReviewed && AppUrlConstants.HasStore;

    public override void Init()
    {
        UserDataManager.Instance.UserLocal.IsStoreReviewed = true;
        UserDataManager.Instance.SaveUserLocalData();
    }

    private void OnOpenStore() => Close(AppUtility.OpenStorePage);

    private void OnClickNotNow() => Close();
}
