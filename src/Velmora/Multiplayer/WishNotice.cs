using Velmora.UI.Dialogs;

namespace Velmora.Multiplayer;

/// <summary>
/// Pages tell what the partner wishes. A dialog hides that, such as the stars for a story that has just ended, so then it is said above,
/// until it has come true or to nothing.
/// </summary>
internal sealed class WishNotice(RoomPair pair)
{
    /// <summary>Seconds after which a player has read the wish on the page.</summary>
    private const double ReadingTime = 1;

    private int? lastWish;
    private double secondsInSight;
    private AnnounceNotice? banner;

    /// <summary>Looks once a frame what there is to tell.</summary>
    public void Step()
    {
        // Whoever has asked for the same need not be told.
        int? wish = GameManager.Instance.PartnerWish;
        if (pair.OwnAsk is { IsOpen: true } own && own.Wish == wish)
            wish = null;

        if (wish != lastWish)
        {
            (lastWish, secondsInSight) = (wish, 0);
            banner.Alive()?.StartOut();
            banner = null;
        }

        if (wish is null || secondsInSight >= ReadingTime || PartnerWishItem.Wish is not { } text || !GlobalSceneManager.CanShowMessages)
            return;

        if (GlobalSceneManager.IsBehindDialog)
        {
            secondsInSight = ReadingTime;
            banner = AnnounceNotice.Show(text);
        }
        else
        {
            secondsInSight += Clock.RealDeltaTime;
        }
    }
}
