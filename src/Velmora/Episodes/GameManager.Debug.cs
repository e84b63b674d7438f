using System.Collections;
using Velmora.Data.User;
using Velmora.Server;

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
