using System.Numerics;
using Velmora.Data.User;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Events;
using Velmora.Shop;
using Velmora.UI.Dialogs;
using Velmora.UI.Endings;
using Velmora.UI.Framework;

namespace Velmora.Tests.Stories;

/// <summary>Notices when somebody is asked for a price that was paid before: they agree, the story goes on, and nothing was taken.</summary>
internal sealed class PriceWatch
{
    private (string Price, (int Rubies, int Tickets) Purse)? agreed;

    private static (int Rubies, int Tickets) Purse =>
        UserDataManager.FindInstance()?.UserStatus is { } account ? (account.Ruby, account.Ticket) : default;

    /// <summary>A finger comes down. What it presses may cost something; a dialog that names no price has told that nothing came of it.</summary>
    public void Tap(Vector2 point)
    {
        if (EventSystem.FindHandler<IPointerClick>(EventSystem.HitTest(point).FirstOrDefault()?.SceneObject) is not { } button)
            return;

        // What was chosen there is paid, and the list stays in sight until the way to the ending begins.
        if (agreed is { } paid && paid.Purse != Purse && button.GetComponentInParents<EndingListItem>() is not null)
            return;

        if (FindPrice(button) is { } price)
            agreed = (price, Purse);
        else if (button.GetComponentInParents<HXUIModal>() is not null)
            agreed = null;
    }

    /// <summary>The story goes on, so all is paid that was to be paid.</summary>
    public void GoOn()
    {
        if (agreed?.Purse == Purse)
            throw new InvalidOperationException($"Somebody has agreed to a price, and nothing was taken: {agreed?.Price}");

        agreed = null;
    }

    /// <summary>What stands on the button, or in the question that it answers.</summary>
    private static string? FindPrice(SceneObject button)
    {
        if (button.GetComponentInParents<EndingListItem>() is { } ending)
            return ending.Price!.IsActive || ending.TicketPrice!.IsActive ? ending.Title!.Text : null;

        if (button.GetComponentBelow<FrameAssetNumber>() is { } price)
            return $"{button.Name}, {price.TextAssetNum!.Text}";

        string question = button.Name == "ok" ? button.GetComponentInParents<ModalMessage>()?.SceneObject.Child<Label>("message")?.Text ?? "" : "";
        return question.Contains("It costs", StringComparison.Ordinal) ? question : null;
    }
}
