/*
 * Takes a story and one of its episodes as parameters and reads the chapter reached from the
 * default save slot. The two start buttons differ only in chapter number and server request; both
 * end in Go, which begins an episode without a save and otherwise asks the server before the game
 * starts.
 */
using System.Collections;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.UI;
using Velmora.Server;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;

namespace Velmora.UI.Game.Chapters;

/// <summary>Asks how to go on with an episode: with its next chapter, or with the present one from its start.</summary>
public sealed class ModalChapterStart : HXUIModal
{
    public const string PARAM_PLOVRA = "PlovraMasterData";
    public const string PARAM_EPISODE = "EpisodeMasterData";

    /// <summary>In the first chapter a new start costs nothing.</summary>
    public SceneObject? BtnRestartChapter { get; set; }

    public SceneObject? BtnRestartWithTicket { get; set; }

    public Label? Title { get; set; }

    public Label? ContinueLabel { get; set; }

    public List<Label> RestartLabels { get; set; } = [];

    private PlovraMasterData? Plovra => GetParameter<PlovraMasterData>(PARAM_PLOVRA);

    private EpisodeMasterData? Episode => GetParameter<EpisodeMasterData>(PARAM_EPISODE);

    /// <summary>
    /// Looked up anew on each use, and needs both parameters, so callers check those first. Null
    /// means the episode has no save yet.
    /// </summary>
    private UserSaveData? Save => GameManager.LoadSaveData(Plovra!.PlovraId, Episode!.EpisodeId, GameManager.DEFAULT_SAVE_SLOT);

    /// <summary>
    /// A free story passes whatever the number of tickets.
    /// </summary>
    private bool HasTicket => Plovra is { IsFree: true } || UserDataManager.Instance.UserStatus.Ticket > 0;

    public override void Init()
    {
        if (Plovra is not { } plovra || Episode is not { } episode)
            return;

        // Without a save the chapter counts as 1, so the restart that needs no ticket is offered
        // and the other is hidden.
        int chapter = Save?.ChapterId ?? 1;
        BtnRestartChapter!.IsActive = chapter == 1;
        BtnRestartWithTicket!.IsActive = chapter > 1;
        ContinueLabel.SetText(string.Format(MasterDataManager.I18N("START_NEXT_CHAPTER"), chapter + 1));
        RestartLabels.ForEach(label => label.Text = string.Format(MasterDataManager.I18N("RESTART_CURRENT_CHAPTER"), chapter));
        // The prologue goes by the title of the story, other episodes by their own.
        Title.SetText((plovra.PrologueEpisodeId == episode.EpisodeId ? plovra.title : episode.title) ?? "");
    }

    /// <summary>For a button that leaves the story.</summary>
    public void OnBackToHome() => GameManager.Instance.BackToHome();

    private void OnStartEpisode()
    {
        // With chapter 3 saved this asks for 4. Without a save the number 2 is computed too, but
        // Go does not use it.
        if (Episode is not null && Plovra is not null && HasTicket)
            Go((Save?.ChapterId ?? 1) + 1, ApiManager.Instance.RequestUserStoryOpen);
    }

    private void OnRestartEpisode()
    {
        if (Episode is null || Plovra is null)
            return;

        int chapter = Save?.ChapterId ?? 1;
        // Only a restart from chapter 2 on needs a ticket, in line with the buttons that Init
        // shows.
        if (chapter != 1 && !HasTicket)
            return;

        ModalMessage.Show(
            MasterDataManager.I18N("RESTART_CONFIRM_MESSAGE"),
            () => Go(chapter, ApiManager.Instance.RequestUserStoryRestart),
            ModalMessage.JustClose);
    }

    /// <summary>An episode that was never begun has no chapter to move to; it simply begins.</summary>
    private void Go(int chapterId, Func<int, int, int, int, ServerAnswer> request)
    {
        if (Save is null)
            GameManager.Instance.RequestGroupGameStart(Plovra!.PlovraId, Episode!.EpisodeId, endingId: 0, isResume: false);
        else
            StartTask(Move(chapterId, request));
    }

    private IEnumerator Move(int chapterId, Func<int, int, int, int, ServerAnswer> request)
    {
        ServerAnswer answer = request(Plovra!.PlovraId, Episode!.EpisodeId, chapterId, GameManager.DEFAULT_SAVE_SLOT);
        yield return PageRequest.Wait(answer);
        // The save is read again after the wait, and the game starts from that one. If the request
        // is not accepted, the modal stays open and nothing starts.
        if (answer.IsAccepted && Save is { } save)
            Close(() => GameManager.Instance.StartGame(Plovra!, save, manifest: null));
    }
}
