using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Server.Transport;

namespace Velmora.Episodes;

// How the player's place changes otherwise than by reading on: to a chapter's first line, to another edition, to none.
public sealed partial class GameManager
{
    /// <summary>Whether the player has begun the chosen story and can read on in it.</summary>
    public bool HasPlaceToContinue()
    {
        if (MasterDataManager.GetPlovraMasterData(PackageName) is { } story)
        {
            return LoadSaveData(story.PlovraId, story.FirstEpisodeId, DEFAULT_SAVE_SLOT) is { } place
                && (!place.IsReachChapterEnd || story.EpisodeList.FirstOrDefault()?.ChapterNum > place.ChapterId);
        }

        if (LoadSaveData(plovraId: 0, episodeId: 1, DEFAULT_SAVE_SLOT) is not { } save)
            return false;

        // A newer edition may go on where the story ended.
        return !save.IsReachChapterEnd || OpenPackage()?.Episodes?.ElementAtOrDefault(save.StoryId - 1)?.Chapters?.Count > save.ChapterId;
    }

    /// <summary>Gives up the place in the story that is played without the server.</summary>
    public void ForgetPlace() => ForgetPlace(LoadSaveDataCreateIfMissing(OfflineStory?.PlovraId ?? 0, episodeId: 1, DEFAULT_SAVE_SLOT));

    /// <summary>Gives up a place, so that the story begins anew. A server that is away hears of it later.</summary>
    public static void ForgetPlace(UserSaveData save)
    {
        DeleteBackupData(save.PlovraId, save.EpisodeId);
        DeleteSaveData(save.PlovraId, save.EpisodeId, save.SaveSlot);
        Instance.PaidEnding = 0;
        if (NetworkManager.IsServerLeft && save.PlovraId > 0)
            Remember(save.EpisodeId, end: null);
    }

    /// <summary>Puts a save to a chapter's first line.</summary>
    private static void BeginChapter(UserSaveData save, int chapterId)
    {
        save.ChapterId = chapterId;
        save.Point = chapterId - 1;
        save.CommandId = save.SyncCommandId = 1;
        save.ChapterFlags = new();
        Instance.GroupScenarioPlaybackController.Alive()?.Pair.PartnerChapterFlags.Clear();
        ForgetCommonPoints(save);
        WriteOtherChapter(save);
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

    /// <summary>
    /// Writes a save that has come to another chapter; what was read and which ways were taken belongs to the one before. A save that
    /// stands at the chapter's start is kept as the copy to come back to. The copy goes first: if the game is ended between the two, no
    /// chapter is without one.
    /// </summary>
    private static void WriteOtherChapter(UserSaveData save)
    {
        save.ClearHistoryTextIDs();
        save.ForgetWay();
        if (save.CommandId == 1)
            WriteBackupData(save);

        WriteData(save);
    }
}
