/*
 * Builds its sentence once in Init from three parameters, which whoever opens the notice supplies
 * under the PARAM names, and then waits for a swipe to leave.
 */
using Velmora.Data.Master;
using Velmora.Data.Master.Products;
using Velmora.Engine.UI;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Widgets.Gestures;

namespace Velmora.Shop;

/// <summary>Tells that the partner has sent rubies or tickets. A swipe upwards takes it away.</summary>
public sealed class AnnouncePresent : HXUIAnnounce
{
    public const string PARAM_SENDER_NAME = "sender_name";
    public const string PARAM_ASSET_GROUP_ID = "asset_group_id";
    public const string PARAM_ASSET_NUM = "asset_num";

    public Label? Message { get; set; }

    /// <summary>What is seen; a swipe has to begin there.</summary>
    public LayoutTransform? Panel { get; set; }

    /// <summary>
    /// In the translated text {0} is the number and {1} the sender's name.
    /// </summary>
    public override void Init() => Message.SetText(string.Format(
        MasterDataManager.I18N(KeyOf(GetParameter<int>(PARAM_ASSET_GROUP_ID), GetParameter<int>(PARAM_ASSET_NUM))),
        GetParameter<int>(PARAM_ASSET_NUM),
        GetParameter<string>(PARAM_SENDER_NAME)));

    /// <summary>
    /// Paired with OnDisabled, so that a disabled notice no longer hears swipes; without a detector
    /// nothing is subscribed.
    /// </summary>
    protected override void OnEnabled() => SwipeDetector.FindInstance()?.OnSwipeUp += OnSwipeUp;

    protected override void OnDisabled() => SwipeDetector.FindInstance()?.OnSwipeUp -= OnSwipeUp;

    private void OnSwipeUp()
    {
        if (Panel!.ScreenRect.Contains(SwipeDetector.Instance.FingerUp))
            StartOut();
    }

    /// <summary>
    /// Only a count of exactly 1 takes the singular: 1 ruby gives the RUBY key, 5 or 0 the RUBIES
    /// key. An unknown group gives an empty key.
    /// </summary>
    private static string KeyOf(int group, int count) => (group, count) switch
    {
        (ShopProductData.Tickets, 1) => "KVS17_GOT_PRESENT_TICKET",
        (ShopProductData.Tickets, _) => "KVS17_GOT_PRESENT_TICKETS",
        (ShopProductData.Rubies, 1) => "KVS17_GOT_PRESENT_RUBY",
        (ShopProductData.Rubies, _) => "KVS17_GOT_PRESENT_RUBIES",
        _ => "",
    };
}
