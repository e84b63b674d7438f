using Velmora.Multiplayer;
using Velmora.UI.Dialogs;
using Velmora.UI.Endings;
using Velmora.UI.Game.Screens;

namespace Velmora.Tests.Stories.Pairs;

/// <summary>
/// One of two who come to the end of a chapter. The first one reads on at once. The other one looks at the endings until the first one is heard
/// there, and follows only when that one has waited for forty seconds. Nobody waits for that: meanwhile the first one's clock runs faster.
/// </summary>
/// <param name="opensRoom">True for the first one.</param>
/// <param name="news">Where the first one tells the other one that the time has come. Both have the same array.</param>
/// <param name="room">See <see cref="PairedPlayer"/>.</param>
internal sealed class LateReader(bool opensRoom, string[] news, TaskCompletionSource<string> room) : PairedPlayer(opensRoom, [], room)
{
    private const double Delay = 40;
    private const double Patience = 300;

    private double pressed;
    private bool hasHeardFriend;

    protected override bool Read()
    {
        if (Scenes.Find<GameClearUI>() is not { Price.SceneObject.IsActive: true } page)
            return base.Read();

        if (pressed > 0)
            WaitForFriend(page);
        else if (!OpensRoom && !hasHeardFriend)
            LookAtEndings();
        else if ((OpensRoom || Volatile.Read(ref news[0]).Length > 0) && StoryReader.Find(page.WayOn) is { } place)
        {
            pressed = Clock.RealTime;
            Reader.Read.Add($"(reads on with {page.Purse!.TextAssetNum!.Text})");
            Tap(place);
        }

        return true;
    }

    private void LookAtEndings()
    {
        if (Scenes.Find<EndingListPageWindow>() is not { IsInSight: true } list)
        {
            if ((Find("Endings") ?? Find("Menu")) is { } way)
                Tap(way);
        }
        else if (Find("ok") is { } explained)
        {
            Tap(explained);
        }
        else if (list.SceneObject.GetComponentBelow<PartnerWishItem>() is { Notice.IsActive: true } wish && Find("Back") is { } back)
        {
            hasHeardFriend = true;
            string told = wish.Text!.Text;
            Reader.Read.Add($"(at the endings) the friend{told[told.IndexOf(' ')..]}");
            Tap(back);
        }
    }

    private void WaitForFriend(GameClearUI page)
    {
        if (Clock.RealTime - pressed > Patience)
            throw new TimeoutException("The friend's wish never comes.");

        if (!OpensRoom || news[0].Length > 0)
            return;

        Step(0.5f);
        if (Clock.RealTime - pressed < Delay)
            return;

        string told = Scenes.Find<ModalMessage>()!.SceneObject.Child<Engine.UI.Label>("message")!.Text;
        Reader.Read.Add($"(still has {page.Purse!.TextAssetNum!.Text}) {told[..17]}");
        Volatile.Write(ref news[0], told);
    }
}
