using System.Collections;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.Tasks;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Steps;
using Velmora.Server;
using Velmora.Stage;
using Velmora.UI.Game;

namespace Velmora.Episodes;

// What a player has to do with the partner outside the script. The place of the two is kept by the server.
public sealed partial class GameManager
{
    /// <summary>Runs while the player leaves the partner.</summary>
    private FrameTask? farewell;

    /// <summary>The player is in a room, and plays nothing alone there.</summary>
    public bool IsWithPartner => !IsSolo && GroupScenarioManager.FindInstance() is { Client.Room: not null };

    /// <summary>What the partner would like to do together, as long as they wait for the same wish; see <see cref="CommonWish"/>.</summary>
    public int? PartnerWish => IsSolo || GroupScenarioPlaybackController.HasPartnerLeft ? null
        : GroupScenarioPlaybackController.Alive()?.Pair.PartnerAsk is { IsOpen: true } asked ? asked.Wish
        : IsReadingEnd && commonEnd is { HasPartnerChosen: true } ? CommonWish.ReadOn
        : null;

    /// <summary>For two who wait for the server in vain.</summary>
    public static WayOut WayOutOfRoom => new("WAY_OUT_ROOM", "MENU_LEAVE", Instance.LeaveForNow);

    /// <summary>
    /// Asks the partner to do something that both have to wish at the same time, and tells the player when they don't. Who plays
    /// alone agrees at once.
    /// </summary>
    /// <param name="wish">Stands for the same thing in both games; see <see cref="CommonWish"/>.</param>
    /// <param name="onAnswer">Hears whether it is to be done.</param>
    public IEnumerator AskPartner(int wish, Action<bool> onAnswer)
    {
        if (IsSolo || GroupScenarioPlaybackController.Alive() is not { } controller)
        {
            onAnswer(true);
            yield break;
        }

        var end = Agreement.Outcome.Cancel;
        ModalWaitingScenario? notice = ModalWaitingScenario.Show(ModalWaitingScenario.Visibility.None, Agreement.Patience);
        try
        {
            yield return controller.Ask(wish, outcome => end = outcome);
        }
        finally
        {
            notice.Alive()?.Hide();
        }

        if (end is Agreement.Outcome.Agreed && CommonWish.IsBeginning(wish))
            AgreeOnRound();

        onAnswer(end is Agreement.Outcome.Agreed);

        if (end is Agreement.Outcome.NotMatch)
            Tell("KVS17_DLG_UNMATCH_TITLE", MasterDataManager.I18N("KVS17_DLG_UNMATCH_DETAIL"));
        else if (end is Agreement.Outcome.TimeIsUp)
            Tell("KVS17_DLG_TIME_IS_UP_TITLE", PartnerAway.Explanation ?? MasterDataManager.I18N("KVS17_DLG_TIME_IS_UP_DETAIL"));

        static void Tell(string title, string message) => GlobalSceneManager.ShowMessageModal(message, MasterDataManager.I18N(title), null);
    }

    /// <summary>
    /// Has the server do what the player wants. Two have agreed on it, and the partner goes on now, so that it has to succeed; one player
    /// can be refused.
    /// </summary>
    public IEnumerator CarryOut(Func<ServerAnswer> request, Action<bool> onEnd)
    {
        if (IsWithPartner)
        {
            yield return GlobalSceneManager.Busily(ServerRetry.UntilAccepted(request, WayOutOfRoom));
            onEnd(true);
            yield break;
        }

        ServerAnswer answer = request();
        yield return PageRequest.Wait(answer);
        onEnd(answer.IsAccepted);
    }

    /// <summary>Leaves the partner. Where players meet, the player is asked then with whom to go on.</summary>
    public void LeaveRoom() => LeaveRoom(comesBack: false);

    /// <summary>Tells the partner, and goes back to where players meet.</summary>
    /// <param name="comesBack">Whether the two look for each other in their room again.</param>
    public void LeaveRoom(bool comesBack)
    {
        if (farewell is { IsRunning: true })
            return;

        KeptRoom.IsAwaited = comesBack;
        farewell = StartTask(BackToMeeting());
    }

    /// <summary>Goes to where players meet without leaving the room: a partner who has started the game again waits there.</summary>
    public void JoinPartnerInLobby()
    {
        // Nobody is asked there for what the player wished here.
        GroupScenarioPlaybackController.Alive()?.CancelAsking();
        if (IsInGame)
            Darken(() => EndGame(LoadMeeting));
        else
            LoadMeeting();
    }

    /// <summary>Leaves a story that this game cannot play. A partner must not wait for that.</summary>
    private void GiveUpStory()
    {
        if (IsWithPartner)
            LeaveRoom();
        else
            BackToHome();
    }

    /// <summary>Gives the characters that the two players are their names and looks, and shows the stage from the player's side.</summary>
    private void SetupGroupScenario()
    {
        if (putAside is not null)
        {
            SetupStandIns(Engine?.Manifest);
            return;
        }

        GroupScenarioPlayerSaveDataDict.Clear();
        CanvasManager.SwapLocationObjectIdList = [];
        if (IsSolo || UserDataManager.FindInstance() is not { } user)
            return;

        GameUIManager.FindInstance()?.Loading.Alive()?.HideProgressBar();
        UserScenarioSaveDataIndividual[] players =
            [.. new[] { user.UserScenarioSaveDataIndividual, user.PartnerUserScenarioSaveDataIndividual }.OfType<UserScenarioSaveDataIndividual>()];
        foreach (UserScenarioSaveDataIndividual player in players)
            GroupScenarioPlayerSaveDataDict[player.GetCharacter() ?? ""] = player;

        user.CharacterNodeIds = Engine?.Manifest is { HasFixedSides: false, Characters: { } characters }
            ? [.. characters.OrderBy(character => character.AvatarIndex).Select(character => character.Id).OfType<string>()]
            : null;
        if (user.ShouldSwapLocation())
            CanvasManager.SwapLocationObjectIdList = [.. GroupScenarioPlayerSaveDataDict.Keys];
    }

    private void LoadMeeting()
    {
        serverStart?.Stop();
        GlobalSceneManager.ReloadMatchingScene();
    }

    /// <summary>
    /// Leaves the room because the server is silent. Both find each other there again, also when the line to the room was given up before.
    /// </summary>
    private void LeaveForNow()
    {
        // On the way out the server is silent still, and the player may be asked again.
        GroupScenarioManager session = GroupScenarioManager.Instance;
        if (!session.HasLeft)
            LeaveRoom(comesBack: session.LatestRoom == KeptRoom.Name);
    }

    private IEnumerator BackToMeeting()
    {
        yield return GlobalSceneManager.Busily(GroupScenarioManager.Instance.LeaveRoom(isNotify: true));
        JoinPartnerInLobby();
    }
}
