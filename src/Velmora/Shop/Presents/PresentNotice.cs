using Velmora.Core.Constants.Templates;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms;
using Velmora.Multiplayer.Rooms.Values;
using Velmora.Server;

namespace Velmora.Shop.Presents;

/// <summary>Tells the player of what the partner has sent, above the line that is being read.</summary>
public static class PresentNotice
{
    /// <summary>Hears all that the partner says. The server has moved the present already, so the account only has to be asked for.</summary>
    public static void Follow(GroupPlayer partner, RoomEventCode news)
    {
        if (news is not RoomEventCode.PresentAsset || partner.PresentAsset.Value is not { } present)
            return;

        GlobalSceneManager.ShowAnnounce<AnnouncePresent>(AnnouncementTemplateTable.Present, new()
        {
            [AnnouncePresent.PARAM_SENDER_NAME] = PartnerName.AtStart,
            [AnnouncePresent.PARAM_ASSET_GROUP_ID] = present.AssetGroupId,
            [AnnouncePresent.PARAM_ASSET_NUM] = present.Count,
        });
        ApiManager.Instance.RequestUserStatus();
    }
}
