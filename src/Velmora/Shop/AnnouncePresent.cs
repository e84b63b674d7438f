using Velmora.Data.Master;
using Velmora.Data.Master.Products;
using Velmora.Engine.UI;
using Velmora.UI.Framework;

namespace Velmora.Shop;

/// <summary>Tells that the partner has sent rubies or tickets.</summary>
public sealed class AnnouncePresent : HXUIAnnounce
{
    public const string PARAM_SENDER_NAME = "sender_name";
    public const string PARAM_ASSET_GROUP_ID = "asset_group_id";
    public const string PARAM_ASSET_NUM = "asset_num";

    public Label? Message { get; set; }

    public override void Init() => Message.SetText(string.Format(
        MasterDataManager.I18N(KeyOf(GetParameter<int>(PARAM_ASSET_GROUP_ID), GetParameter<int>(PARAM_ASSET_NUM))),
        GetParameter<int>(PARAM_ASSET_NUM),
        GetParameter<string>(PARAM_SENDER_NAME)));

    private static string KeyOf(int group, int count) => (group, count) switch
    {
        (ShopProductData.Tickets, 1) => "KVS17_GOT_PRESENT_TICKET",
        (ShopProductData.Tickets, _) => "KVS17_GOT_PRESENT_TICKETS",
        (ShopProductData.Rubies, 1) => "KVS17_GOT_PRESENT_RUBY",
        (ShopProductData.Rubies, _) => "KVS17_GOT_PRESENT_RUBIES",
        _ => "",
    };
}
