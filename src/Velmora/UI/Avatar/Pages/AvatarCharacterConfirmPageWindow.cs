using System.Collections;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.UI.Controls;
using Velmora.Multiplayer;
using Velmora.Server;
using Velmora.Services;

namespace Velmora.UI.Avatar.Pages;

/// <summary>Shows both characters side by side. When both players are content, their story begins.</summary>
public sealed class AvatarCharacterConfirmPageWindow : AvatarCharacterPageWindowBase
{
    private bool isDeciding;

    public AvatarView? AvaterSelf { get; set; }

    public AvatarView? AvaterOther { get; set; }

    public Button? OkButton { get; set; }

    /// <summary>Says that the partner is still choosing.</summary>
    public SceneObject? WaitingNote { get; set; }

    private static PlovraMasterData Story => MasterDataManager.GetPlovraMasterData(AppUtility.GetPackageName())!;

    private bool HasPartnerNamed => Screen.PartnerState >= SyncState.Named && Screen.PartnerSetting is not null;

    public override void Open()
    {
        base.Open();
        isDeciding = false;
        Show(AvaterSelf!, Screen.SelfAvatarSetting);
        ShowPartner();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        ShowPartner();
    }

    private void OnClicOk()
    {
        if (!isDeciding && HasPartnerNamed)
            StartTask(WaitPlayerSync());
    }

    private void OnClickBack()
    {
        if (isDeciding)
            return;

        Screen.SetSyncState(SyncState.SyncCompleted);
        Screen.ChangeWindow(AvatarScreen.Page.StyleSelect);
    }

    private void Show(AvatarView view, AvatarSetting setting) =>
        view.Show(setting.PlayerName, Screen.AvatarDataManager.GetStylePicture(setting.AvatarIndex, setting.LooksID));

    /// <summary>A partner who has second thoughts is a silhouette again.</summary>
    private void ShowPartner()
    {
        OkButton!.SceneObject.IsActive = HasPartnerNamed && !isDeciding;
        WaitingNote!.IsActive = !HasPartnerNamed && !isDeciding && PartnerAway.Notice is null;
        if (HasPartnerNamed && Screen.PartnerSetting is { } partner)
            Show(AvaterOther!, partner);
        else
            AvaterOther!.ShowWaiting(Screen.AvatarDataManager.GetStylePicture(Screen.Partner?.AvatarIndex.GetValue() ?? -1, looksID: 0));
    }

    private IEnumerator WaitPlayerSync()
    {
        isDeciding = true;
        IsTryShowModalReturnCharacterSelectEnable = false;
        WaitForPartner();
        Screen.SetSyncState(SyncState.FinalDecision);
        while (!Screen.IsSyncStateTold || Screen.PartnerState < SyncState.FinalDecision)
        {
            if (Screen.PartnerState is SyncState.SyncCompleted || TryShowModalReturnCharacterSelect())
            {
                ThinkAgain();
                yield break;
            }

            yield return null;
        }

        yield return TellChoice();
        Screen.SetSyncState(SyncState.CharaChoiceReqComp);
        while (!Screen.IsSyncStateTold || Screen.PartnerState < SyncState.CharaChoiceReqComp)
        {
            // The partner may have gone back before hearing that the two agree.
            if (TryShowModalReturnCharacterSelect())
            {
                ThinkAgain();
                yield break;
            }

            yield return null;
        }

        StopWaiting();
        yield return BeginStory();
    }

    /// <summary>The partner has gone back, and nothing is decided.</summary>
    private void ThinkAgain()
    {
        StopWaiting();
        isDeciding = false;
        if (Screen.PartnerState is SyncState.Ready)
            return;

        Screen.SetSyncState(SyncState.Named);
        IsTryShowModalReturnCharacterSelectEnable = true;
    }

    private IEnumerator TellChoice()
    {
        AvatarSetting own = Screen.SelfAvatarSetting;
        string character = Screen.SelfAvatarCharacterData.CharacterID;
        return ServerRetry.UntilAccepted(
            () => ApiManager.Instance.RequestAvaterChoice(
                GameManager.Instance.GroupScenarioIdentity,
                Story.PlovraId,
                new ServerLogAvatarInfo { Character = character, Look = $"{own.LooksID}", Name = own.PlayerName },
                new UserScenarioSaveDataIndividual.CharaResource(character, AvatarCharacterDataManager.NameOfLook(own.LooksID))),
            GameManager.WayOutOfRoom);
    }

    /// <summary>Nothing of an earlier time may be left in the story of a new pair.</summary>
    private static IEnumerator BeginStory()
    {
        GameManager.Instance.AgreeOnRound();
        yield return GlobalSceneManager.Busily(ServerRetry.UntilAccepted(
            () => ApiManager.Instance.RequestStartOver(GameManager.Instance.GroupScenarioIdentity, Story.PlovraId, Story.FirstEpisodeId),
            GameManager.WayOutOfRoom));
        GameManager.Instance.RequestGroupGameStart(Story.PlovraId, Story.FirstEpisodeId, endingId: 0, isResume: false, GameManager.Instance.LeaveRoom);
    }
}
