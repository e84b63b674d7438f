using System.Collections;
using Velmora.Core.Constants;
using Velmora.Data.Master;
using Velmora.Engine.Tasks;
using Velmora.Multiplayer.Rooms.Values;
using Velmora.Multiplayer.Steps;
using Velmora.Services;
using Velmora.UI.Dialogs;

namespace Velmora.Multiplayer;

/// <summary>
/// Keeps the games of two players in step, and looks after them when one is away. It lives as long as the game; who plays alone never
/// needs it.
/// </summary>
public sealed class GroupScenarioPlaybackController : Component
{
    /// <summary>Seconds without the partner after which the player may leave.</summary>
    private const double AlertSeconds = 60;

    /// <summary>Seconds without the partner after which the story ends by itself.</summary>
    private const double LongestAbsence = 1800;

    private readonly WishNotice wishNotice;

    private Agreement? agreement;
    private ModalMessage? offer;
    private double togetherTime;

    /// <summary>The player has said whether to wait on.</summary>
    private bool hasDecided;
    private bool isOver;

    public GroupScenarioPlaybackController() => (Steps, wishNotice) = (new(Pair), new(Pair));

    public RoomPair Pair { get; } = new();

    /// <summary>What the two players do together, one after the other.</summary>
    public CommonSteps Steps { get; }

    /// <summary>The partner has left the story, and so wishes nothing in it any more. Whoever was only cut off still does.</summary>
    public static bool HasPartnerLeft => Session?.Client?.Room is { } room && room.RoomProperties.IsMatchingEnd.GetValue();

    private static GroupScenarioManager? Session => GroupScenarioManager.FindInstance();

    /// <summary>Two play here. Where players meet, the pages look after them until they start; and an end can be read without the partner.</summary>
    private static bool IsNeeded => !GameManager.Instance.IsSolo && GlobalSceneManager.FindInstance()?.CurrentScene switch
    {
        SceneNames.Game => !GameManager.Instance.IsReadingEnd,
        SceneNames.Title or SceneNames.Avatar => true,
        SceneNames.Matching => GameManager.Instance.IsStarting,
        _ => false,
    };

    /// <summary>The partner has started the game again, and waits where players meet.</summary>
    private static bool IsPartnerInLobby =>
        Session?.Client is { IsRoomReady: true, Room.Partner.MatchingSceneState.Value: MatchingSceneState.None };

    /// <summary>
    /// When a line breaks as the two start, each may ask the server where they stand, and hear of its own place. They agree in the lobby.
    /// </summary>
    private static bool IsPartnerElsewhere => Session?.Client is { IsRoomReady: true, LocalPlayer: { } self, Room.Partner: { IsOnWay: true } partner }
        && partner.MatchingSceneState.Value != self.MatchingSceneState.Value;

    /// <summary>The partner is in the lobby, and it is not somebody else in their place.</summary>
    private static bool IsFriendBack => IsPartnerInLobby && Session?.GetPartnerNickname() == KeptRoom.Friend && !GlobalSceneManager.IsCurtainClosing;

    /// <summary>Asks the partner for something outside the script.</summary>
    public IEnumerator Ask(int wish, Action<Agreement.Outcome> onEnd)
    {
        var asked = agreement = new Agreement(Pair, () => Clock.RealTime);
        try
        {
            yield return asked.Ask(wish, onEnd);
        }
        finally
        {
            if (agreement == asked)
                agreement = null;
        }
    }

    /// <summary>Takes the wish back.</summary>
    public void CancelAsking() => agreement?.Cancel();

    protected override void OnWake()
    {
        if (GameManager.FindInstance() is { } game)
            game.GroupScenarioPlaybackController = this;
    }

    protected override void OnFrame()
    {
        Pair.Update();
        wishNotice.Step();
        if (!IsNeeded)
        {
            (isOver, hasDecided, togetherTime) = (false, false, Clock.RealTime);
            return;
        }

        // Whoever has just pressed "Leave" leaves, whatever the partner does in that moment.
        if (!isOver && Session is not { HasLeft: true } && !GlobalSceneManager.IsAnswering)
            LookAfterPartner();
    }

    private void LookAfterPartner()
    {
        if (Session is not { IsConnected: true, Client.Room: not null })
            End("STORY_LINE_LOST");
        else if (HasPartnerLeft)
            End("KVS31_DLG_9");
        else if (IsPartnerInLobby || IsPartnerElsewhere)
            JoinPartner();
        else if (Pair.IsTogether)
            BeTogether();
        else if (Clock.RealTime - togetherTime >= LongestAbsence)
            End("KVS31_DLG_11");
        else if (Clock.RealTime - togetherTime >= AlertSeconds && !hasDecided && offer.Alive() is null && GlobalSceneManager.CanShowMessages)
            OfferToLeave();
    }

    /// <summary>Tells the player that the two cannot go on. The place is kept.</summary>
    private void End(string reason)
    {
        isOver = true;
        CancelAsking();
        GameManager.Instance.PausePlay();
        ServerLogSender.SendMatchingBreak(ServerLogSender.BreakReason.Error);
        StartTask(TellEnd(reason));
    }

    /// <summary>
    /// A chapter that is just changing takes all dialogs along. What was not read there is told again. A friend who is back makes it untrue.
    /// </summary>
    private IEnumerator TellEnd(string reason)
    {
        bool isRead = false;
        while (!isRead && IsNeeded)
        {
            FrameTask message = StartTask(GlobalSceneManager.TellPlayer(new()
            {
                [ModalMessage.PARAM_TITLE_TEXT] = MasterDataManager.I18N($"{reason}_TITLE"),
                [ModalMessage.PARAM_MESSAGE_TEXT] = MasterDataManager.I18N($"{reason}_DESC"),
                [ModalMessage.PARAM_CALLBACK_OK] = (Action)(() => isRead = true),
            }));
            while (message.IsRunning && !IsFriendBack)
                yield return null;

            isRead |= IsFriendBack;
            yield return null;
        }

        if (!isRead)
            yield break;

        // Somebody else may have come to the room meanwhile. Otherwise the friend finds the player in a new one with the same number.
        if (IsPartnerInLobby)
            GameManager.Instance.JoinPartnerInLobby();
        else
            GameManager.Instance.LeaveRoom(comesBack: true);
    }

    /// <summary>A chapter that is just changing comes first, and may take the place of this way, which is gone anew then.</summary>
    private static void JoinPartner()
    {
        if (!GlobalSceneManager.IsCurtainClosing)
            GameManager.Instance.JoinPartnerInLobby();
    }

    /// <summary>A partner who is back takes away the question whether to leave.</summary>
    private void BeTogether()
    {
        (hasDecided, togetherTime) = (false, Clock.RealTime);
        offer.Alive()?.Hide();
        offer = null;
    }

    /// <summary>A chapter that is just changing may take the question along. Then it is asked again.</summary>
    private void OfferToLeave()
    {
        offer = ModalMessage.Show(new()
        {
            [ModalMessage.PARAM_TITLE_TEXT] = MasterDataManager.I18N("KVS24_SESSION_ALERT1_TITLE"),
            [ModalMessage.PARAM_MESSAGE_TEXT] = string.Format(MasterDataManager.I18N("KVS24_SESSION_ALERT1_DESC"), Session?.Client?.Room?.Number),
            [ModalMessage.PARAM_OKBTN_TEXT] = MasterDataManager.I18N("MENU_LEAVE"),
            [ModalMessage.PARAM_CANCELBTN_TEXT] = MasterDataManager.I18N("MENU_STAY"),
            [ModalMessage.PARAM_IS_FAREWELL] = true,
            [ModalMessage.PARAM_CALLBACK_OK] = Decide(GameManager.Instance.LeaveRoom),
            [ModalMessage.PARAM_CALLBACK_CANCEL] = Decide(() => offer = ModalMessage.Show(
                MasterDataManager.I18N("KVS24_SESSION_ALERT2_DESC"), MasterDataManager.I18N("KVS24_SESSION_ALERT2_TITLE"), null, null)),
        });

        Action Decide(Action next) => () =>
        {
            hasDecided = true;
            next();
        };
    }
}
