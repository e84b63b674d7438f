using Velmora.Core.Configuration;
using Velmora.Data.Master;
using Velmora.Data.User;

namespace Velmora.Episodes;

// Saves from the time before there was a server.
public sealed partial class GameManager
{
    /// <summary>
    /// Gives the reader's place in the story that came with the game to the same story from the server. It had no number then.
    /// This happens once: the old save goes.
    /// </summary>
    public static void TakeOverOldSave(PlovraMasterData story)
    {
        if (story.PackageName != MVPConfigAsset.Current.PackageName
            || story.EpisodeList.FirstOrDefault() is not { } episode
            || ExistsSaveData(story.PlovraId, episode.EpisodeId, DEFAULT_SAVE_SLOT)
            || LoadSaveData(0, 1, DEFAULT_SAVE_SLOT) is not { } old)
            return;

        // Who has read it to its end begins anew.
        if (!old.IsReachChapterEnd || old.ChapterId < episode.ChapterNum)
        {
            if (Load(new UserSaveData(ToBackupPath(0, 1, old.ChapterId, DEFAULT_SAVE_SLOT))) is { } begin)
                WriteBackupData(Renumber(begin));

            Renumber(old);
            if (old.IsReachChapterEnd)
                BeginChapter(old, old.ChapterId + 1);
            else if (!WriteData(old))
                return;
        }

        DeleteSaveData(0, 1, DEFAULT_SAVE_SLOT);
        DeleteBackupData(0, 1);

        UserSaveData Renumber(UserSaveData save)
        {
            save.PlovraId = story.PlovraId;
            save.EpisodeId = episode.EpisodeId;
            save.Path = ToSaveDataPath(save.PlovraId, save.EpisodeId, save.SaveSlot);
            return save;
        }
    }
}
