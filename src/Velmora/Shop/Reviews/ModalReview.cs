using Velmora.Core.Constants.Templates;
using Velmora.Core.Util.Texts;
using Velmora.Data.User;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Services;
using Velmora.Services.Analytics;
using Velmora.UI.Framework;

namespace Velmora.Shop.Reviews;

/// <summary>Asks once, after a story, how many stars it deserves.</summary>
public sealed class ModalReview : HXUIModal
{
    private int rating;

    /// <summary>The stars from the first to the last.</summary>
    public List<Image> Stars { get; set; } = [];

    public Color ChosenColor { get; set; } = Color.White;

    public Color OtherColor { get; set; } = Color.White;

    public Button? OkButton { get; set; }

    private static UserDataManager User => UserDataManager.Instance;

    /// <summary>Asks, and then goes on; at once when the player was asked before.</summary>
    public static void ShowStoryReview(UIParameters? data, Action<UIParameters?>? callback, bool hideOtherModals)
    {
        if (!IsOpenPopup() || GlobalSceneManager.ShowModal<ModalReview>(ModalTemplateTable.Review, data, callback, hideOtherModals) is null)
            callback?.Invoke(data);
    }

    public static bool IsOpenPopup() => !User.UserLocal.IsReviewed;

    public override void Init()
    {
        User.UserLocal.LastPopupReviewAt = DateTimeUtility.NowUnixSeconds();
        User.SaveUserLocalData();
        OnReview(0);
    }

    public void OnReview(int count)
    {
        rating = count;
        Stars.ForEachWithIndex((star, i) => star.Color = i < count ? ChosenColor : OtherColor);
        OkButton!.Interactable = count > 0;
    }

    public override void OnFinal()
    {
        AnalyticsRecorder.Record(AnalyticsRecord.Review(rating));
        User.UserLocal.IsReviewed = true;
        User.SaveUserLocalData();
        ServerLogSender.SendStoryEvaluate(rating);
        base.OnFinal();
    }

    private void OnSubmit() => Close();

    /// <summary>The stars count all the same.</summary>
    private void OnCancel() => Close();
}
