using System.Collections;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.Tasks;
using Velmora.Multiplayer;
using Velmora.Server;
using Velmora.Server.Answers;
using Velmora.Server.Transport;
using Velmora.Shop;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Game.Menu;

namespace Velmora.UI.Endings;

/// <summary>
/// The endings of a story. One that the player has come to can be read again. Another one can be looked for, or opened where it
/// has a price. Each begins the story anew on the way that leads there.
/// </summary>
public sealed class EndingListPageWindow : HXUIWindow
{
    /// <summary>False when the page lies over an episode.</summary>
    public const string PARAM_IS_UI_MANAGER = "IsUIManager";

    /// <summary>True when the page was opened from the title.</summary>
    public const string PARAM_IS_TITLE = "is_title";

    private bool canChoose;

    /// <summary>The story needs the player, who has asked the partner for an ending and hears first what comes of it.</summary>
    private bool isCalledBack;
    private FrameTask? loading;
    private List<EndingListResponse.Ending> endings = [];

    public EndingListManager? ListManager { get; set; }

    /// <summary>A sentence about endings, in the place where the game says what the partner would like, or that it waits for them.</summary>
    public SceneObject? Detail { get; set; }

    /// <summary>Tells of another story.</summary>
    public AdItem? AdItem { get; set; }

    private bool IsOverEpisode => GetParameter<object>(PARAM_IS_UI_MANAGER) is false;

    private static GameManager Game => GameManager.Instance;

    private static PlovraMasterData? Story => MasterDataManager.GetPlovraMasterData(AppUtility.GetPackageName());

    private static PlayerEndingData? Player => UserDataManager.Instance.PlayerData;

    private static List<int> OpenEndings => Player?.OpenEndingIds ?? [];

    private static bool CostsNothing => Story is { IsFree: true };

    public override void Open()
    {
        base.Open();
        canChoose = isCalledBack = false;

        // For the server, whoever has read on meanwhile has begun something else.
        if (Game.IsInGame)
            Game.PaidEnding = 0;

        AdItem?.Init();
        UIManager.FindInstance()?.FadeCanvas(true);
        loading = StartTask(Load());
    }

    /// <summary>Leads to what was before, unless the player has chosen an ending.</summary>
    public void OnClickBack()
    {
        if (!canChoose && loading is not { IsRunning: true })
            return;

        loading?.Stop();
        canChoose = false;
        if (IsOverEpisode)
            Hide();
        else
            UIManager.OnBackWindow();
    }

    /// <summary>Leads back to the story, at the latest when it is clear that the partner does not agree.</summary>
    public void CallBack()
    {
        isCalledBack = true;
        OnClickBack();
    }

    protected override void OnFrame()
    {
        int? wish = CommonWish.EndingOf(GameManager.Instance.PartnerWish);
        ListManager!.MarkWish(endings.FindIndex(ending => ending.EndingId == wish));
        Detail!.IsActive = !GlobalSceneManager.IsShowModal<ModalWaitingScenario>() && PartnerWishItem.Wish is null;
    }

    /// <summary>Without an answer the list stays as it was; the way back is there in any case.</summary>
    private IEnumerator Load()
    {
        ApiManager server = ApiManager.Instance;
        UserScenarioSaveData play = Game.LoadedScenarioSaveData;
        if (Player is null)
            yield return PageRequest.Wait(server.RequestGetPlayerData(play));

        ServerAnswer<EndingListResponse?> list = server.RequestGetEndingList(Player?.PlayerId ?? 0, play);
        yield return PageRequest.Wait(list);
        if (list.IsAccepted)
            endings = [.. (list.Value?.Endings ?? []).OrderBy(ending => ending.Priority)];

        if (Game.FindWaitingEnding() is > 0 and var paid)
            Game.PaidEnding = paid;

        yield return Game.OpenCover();
        if (OpenEndings.Count == 0 && endings.Count > 0)
        {
            ModalEndingList? explanation = ModalEndingList.Show();
            while (explanation.Alive() is not null)
                yield return null;
        }

        ShowEndings();
        canChoose = true;

        Game.NoteEndingsSeen();
    }

    private void ShowEndings()
    {
        ListManager!.SetCount(endings.Count, OnClickEnding);
        foreach ((EndingListResponse.Ending ending, EndingListItem item) in endings.Zip(ListManager.Items))
        {
            EndingListItem.EndingState state = OpenEndings.Count == 0 ? EndingListItem.EndingState.Unknown
                : OpenEndings.Contains(ending.EndingId) ? EndingListItem.EndingState.Open
                : CostsNothing ? EndingListItem.EndingState.Hidden
                : EndingListItem.EndingState.Closed;
            bool isKnown = state is EndingListItem.EndingState.Open or EndingListItem.EndingState.Closed;
            item.Show(
                MasterDataManager.I18N(isKnown ? ending.TitleKey ?? "" : "KVS15_UNKNOWN_LIST"),
                isKnown ? MasterDataManager.I18N(ending.DetailKey ?? "") : "",
                EndingPicture.Load(ending.EndingId),
                ending.EndingType == EndingListResponse.TrueEnding,
                CostsNothing ? 0 : ending.OpenRubyNum,
                takesTicket: IsUnpaid(ending),
                state);
        }
    }

    private void OnClickEnding(int place)
    {
        if (!canChoose)
            return;

        if (NetworkManager.IsServerLeft)
        {
            // The way to an ending begins at the server.
            GlobalSceneManager.ShowMessageModal(MasterDataManager.I18N("NETWORK_DEFAULT_ERROR"), MasterDataManager.I18N("TITLE_ERROR"), null);
            return;
        }

        EndingListResponse.Ending ending = endings[place];
        bool isOpen = OpenEndings.Contains(ending.EndingId);
        if (IsUnpaid(ending) && !ModalAssetShop.Require(isRuby: !isOpen, isOpen ? 1 : ending.OpenRubyNum))
            return;

        // A story that is being read would lose its place.
        bool losesPlace = GetParameter<bool>(PARAM_IS_TITLE) ? Game.HasPlaceToContinue() : !Game.IsStoryOver;
        bool isSearch = !isOpen && CostsNothing;
        string question = MasterDataManager.I18N(losesPlace ? "KVS15_P10_DLG_DETAIL" : "ENDING_FIND_DETAIL");
        if (!losesPlace && !isSearch)
            Agree(ending, isOpen);
        else
            ModalMessage.Show(new()
            {
                [ModalMessage.PARAM_TITLE_TEXT] = MasterDataManager.I18N(isSearch ? "ENDING_FIND_TITLE" : "KVS15_P10_DLG_TITLE"),
                [ModalMessage.PARAM_MESSAGE_TEXT] = $"{question}\n{(IsUnpaid(ending) ? EndingPrice.Tell(ending, isOpen) : "")}".TrimEnd(),
                [ModalMessage.PARAM_CALLBACK_OK] = (Action)(() => Agree(ending, isOpen)),
                [ModalMessage.PARAM_CALLBACK_CANCEL] = ModalMessage.JustClose,
                [ModalMessage.PARAM_IS_FAREWELL] = losesPlace,
            })?.GivesWay = true;
    }

    private void OnClickMenu() => ModalCommonMenu.Show();

    private static bool IsUnpaid(EndingListResponse.Ending ending) => !CostsNothing && ending.EndingId != Game.PaidEnding;

    private void Agree(EndingListResponse.Ending ending, bool isOpen)
    {
        canChoose = false;
        StartTask(Begin(ending, isOpen));
    }

    /// <summary>
    /// An ending that could not be opened costs nothing: no ruby, and no place in the story. In a free story none is opened here:
    /// it counts when the player has come to it.
    /// </summary>
    private IEnumerator Begin(EndingListResponse.Ending ending, bool isOpen)
    {
        yield return Game.AskPartner(CommonWish.Ending(ending.EndingId), isAgreed => canChoose = !isAgreed);
        if (canChoose)
        {
            if (isCalledBack)
                OnClickBack();

            yield break;
        }

        Game.GiveUpPlace();
        if (!isOpen && !CostsNothing)
        {
            yield return Game.CarryOut(
                () => ApiManager.Instance.RequestOpenEnding(ending.EndingId, Player?.PlayerId ?? 0, Game.LoadedScenarioSaveData),
                isOpened => canChoose = !isOpened);
            if (canChoose)
            {
                Game.StayAtPlace();
                yield break;
            }

            Game.PaidEnding = ending.EndingId;
            Player?.OpenEndingIds.Add(ending.EndingId);
            ShowEndings();
        }

        PlovraMasterData story = Story!;
        ClearCallback();
        Game.RequestGroupGameStart(story.PlovraId, story.FirstEpisodeId, ending.EndingId, isResume: false, ChooseAgain);

        void ChooseAgain()
        {
            Game.StayAtPlace();
            canChoose = true;
        }
    }
}
