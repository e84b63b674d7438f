using Velmora.Core.Constants;
using Velmora.Data.User;
using Velmora.UI.Game;
using Velmora.UI.Game.Screens;

namespace Velmora.Episodes;

// What happens when a chapter is over, and when the player leaves.
public sealed partial class GameManager
{
    /// <summary>The script has come to its end: the next chapter begins, or after the last one the game goes back to its title.</summary>
    public void EndChapterScenarioSolo()
    {
        if (LoadedPlovraData is not { } plovra || LoadedSaveData is not { } save)
            return;

        if (GetChapterManifest(1) is null)
        {
            ReachChapterEnd();
            BackToHome();
            return;
        }

        BeginChapter(save, save.ChapterId + 1);
        Darken(() => StartGame(plovra, save, Engine?.Manifest));
    }

    /// <summary>Leaves the episode; its place is that of the last save.</summary>
    public void EndGame(Action? onFinish)
    {
        InitAllSceneObjects(stopsMusic: true);
        SetOutGameFlg();
        GameUIManager.FindInstance()?.Activate(false);
        onFinish?.Invoke();
    }

    /// <summary>Leaves the episode for the title page.</summary>
    public void BackToHome() => Darken(() => EndGame(() =>
    {
        FixPortrait();
        GlobalSceneManager.LoadTitleScene();
    }));

    /// <summary>Closes the curtain over the story, which hears no more taps, and makes a call behind it.</summary>
    private void Darken(Action onDark)
    {
        opening?.Stop();
        if (GameUIManager.FindInstance() is not { FadeScreen: { } curtain } ui)
        {
            onDark();
            return;
        }

        GameUIManager.CloseAllModals();
        ui.LockedNext = true;
        GlobalSceneManager.IsCurtainClosing = true;
        curtain.Fade(FadeScreenUI.FadeType.OUT, FadeSeconds, Go, FadeScreenUI.FadeColor.BLACK);

        void Go()
        {
            try
            {
                onDark();
            }
            finally
            {
                GlobalSceneManager.IsCurtainClosing = false;
            }
        }
    }

    /// <summary>Puts a save to a chapter's first line. What was read and which ways were taken belongs to the chapter before.</summary>
    private static void BeginChapter(UserSaveData save, int chapterId)
    {
        save.ChapterId = chapterId;
        save.Point = chapterId - 1;
        save.CommandId = save.SyncCommandId = 1;
        save.ClearHistoryTextIDs();
        save.RestartScenes.Clear();
        save.ChapterFlags.Clear(ScenarioSystemVariableNames.ChoiceSelectedId);
        save.ChapterFlags.Clear(ScenarioSystemVariableNames.ConditionSuccessId);
        WriteWithBackup(save);
    }

    /// <summary>Puts a save to a chapter's first line in an edition of the package, which may count its commands anew.</summary>
    private static UserSaveData MoveToEdition(UserSaveData save, int chapterId, int serial)
    {
        // What the chapter has counted so far must not count twice.
        if (CopyBackupToSaveIfExists(save.PlovraId, save.EpisodeId, chapterId, save.SaveSlot))
            save = LoadSaveDataCreateIfMissing(save.PlovraId, save.EpisodeId, save.SaveSlot);

        save.Serial = serial;
        BeginChapter(save, chapterId);
        return save;
    }

    /// <summary>Marks the chapter as finished.</summary>
    private void ReachChapterEnd()
    {
        if (LoadedSaveData is not { } save)
            return;

        save.Point = save.ChapterId;
        WriteData(save);
    }
}
