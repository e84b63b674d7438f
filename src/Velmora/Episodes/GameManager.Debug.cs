using System.Collections;
using Velmora.Data.User;
using Velmora.Server;
using Velmora.UI.Dialogs;
using Velmora.UI.Game;

namespace Velmora.Episodes;

// For developers and authors.
public sealed partial class GameManager
{
    /// <summary>Leaves the chapter for the first line of another one, whatever that costs players.</summary>
    public void ChangeChapter(int chapterId)
    {
        if (LoadedSaveData is { } save)
            StartTask(MoveTo(save, chapterId));
    }

    /// <summary>Goes on at another command of the chapter, where all is as if the reader had come there from here.</summary>
    public void JumpTo(int commandId) => ResumeGame(commandId, unreadFrom: ActiveThread.Alive()?.CommandId);

    /// <summary>
    /// Counts the chapter as read, and opens the page behind it: that of a chapter in between, or that of the last one. Who wants neither
    /// begins the story anew.
    /// </summary>
    public void EndChapter()
    {
        ActiveThread.Alive()?.SceneObject.Destroy();
        ActiveThread = null;
        ReachChapterEnd();
        GameUIManager ui = GameUIManager.Instance;
        ModalMessage.Show(
            "3章を終了したことにする",
            () => ui.OpenQuestionnaire(isOverStory: false),
            () => ModalMessage.Show("最終章を終了したことにする", () => ui.OpenQuestionnaire(isOverStory: true), BeginAgain));
    }

    private IEnumerator MoveTo(UserSaveData save, int chapterId)
    {
        if (LoadedPlovraData is not { } plovra)
            yield break;

        bool hasServer = IsServed;
        if (hasServer)
        {
            ServerAnswer answer = ApiManager.Instance.RequestDebugChapterJump(plovra.PlovraId, save.EpisodeId, chapterId, GroupScenarioIdentity);
            yield return PageRequest.Wait(answer);
            if (!answer.IsAccepted)
                yield break;
        }

        // What still runs must not save its place again.
        chapterEnd?.Stop();
        Pause();
        BeginChapter(save, chapterId);
        Darken(() => StartGame(plovra, save, hasServer ? null : Engine?.Manifest));
    }
}
