using System.Numerics;
using Velmora.Data.User;
using Velmora.Multiplayer;
using Velmora.UI.Endings;
using Velmora.UI.Game.Choice;

namespace Velmora.Tests.Stories.Pairs;

/// <summary>
/// One of two who look for another ending than the one that they know. The second one asks for it; the first one, who has to wait for
/// them in the story, sees the wish and follows the marks. Neither ever taps a line.
/// </summary>
internal sealed class EndingSeeker(bool opensRoom, string[] wishes, TaskCompletionSource<string> room) : PairedPlayer(opensRoom, wishes, room)
{
    /// <summary>Where the one who asks opens the menu.</summary>
    private const string PlaceToAsk = "Far behind.";

    private static bool IsWaiting => Scenes.Find<ModalWaitingScenario>() is not null || Scenes.Find<ChoiceSelectPageWindow>() is not null;

    protected override bool Read()
    {
        if (UserDataManager.FindInstance()?.PlayerData is { OpenEndingIds: { Count: 0 } known })
            known.Add(1);

        if (StoryReader.Line is { Length: > 0 } line && line != Reader.Read.LastOrDefault())
        {
            Reader.Read.Add(line);
            return true;
        }

        if (FindWayToEnding() is not { } place)
            return false;

        Tap(place);
        return true;
    }

    private Vector2? FindWayToEnding()
    {
        if (Scenes.Find<EndingListPageWindow>() is not null)
        {
            EndingListItem[] cards = [.. Scenes.FindAll<EndingListItem>()];
            return StoryReader.Find((OpensRoom ? Array.Find(cards, card => card.Wish!.IsActive) : cards.ElementAtOrDefault(1))?.Button);
        }

        bool isTime = OpensRoom ? IsWaiting && Scenes.FindAll<PartnerWishItem>().Any(wish => wish.Notice!.IsActive) : StoryReader.Line == PlaceToAsk;
        return Find("Endings") ?? (isTime ? Find("BtnMenu") ?? Find("Menu") : null);
    }
}
