using Velmora.Data.User;
using Velmora.Shop.Presents;
using Velmora.UI.Game.Screens;

namespace Velmora.Tests.Stories.Pairs;

/// <summary>
/// One of two who come to the end of a chapter. The first one reads on at once, and then gives the other one the last ticket. The other one
/// follows when it has come.
/// </summary>
/// <param name="opensRoom">True for the first one.</param>
/// <param name="wishes">See <see cref="PairedPlayer"/>.</param>
/// <param name="room">See <see cref="PairedPlayer"/>.</param>
internal sealed class GenerousReader(bool opensRoom, string[] wishes, TaskCompletionSource<string> room) : PairedPlayer(opensRoom, wishes, room)
{
    private bool hasChosen;

    private static int Tickets => UserDataManager.Instance.UserStatus.Ticket;

    protected override bool Read()
    {
        if (hasChosen || Scenes.Find<GameClearUI>() is not { Price.SceneObject.IsActive: true })
            return base.Read();

        if (!OpensRoom && Tickets < 2)
            return true;

        hasChosen = true;
        if (!OpensRoom)
            Reader.Read.Add($"(reads on with {Tickets})");

        Reader.Press("WayOn");
        if (OpensRoom)
            GiveTicket();

        return true;
    }

    private void GiveTicket()
    {
        Reader.Press("BtnMenu");
        Reader.Press("Present");
        Reader.WaitUntil(() => Scenes.Find<ModalPresent>() is not null);
        Tap(Scenes.Find<ModalPresent>()!.TabTicket!.Layout.ScreenRect.Center);
        Reader.Press("BtnSend");

        // The friend reads on, and needs nobody to close the dialog first.
        Reader.WaitUntil(() => Scenes.Find<ModalPresent>() is null);
        Reader.Read.Add($"(gives a ticket, and has {Tickets})");
    }
}
