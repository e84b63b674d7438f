using Velmora.Core.Configuration;
using Velmora.Core.Util.Files;
using Velmora.Data.Master;
using Velmora.Data.User;

namespace Velmora.Episodes;

// Saves from the time when the story had another number, or none.
public sealed partial class GameManager
{
    /// <summary>
    /// Gives a lone reader's places in a story to the number that the server has for it now. Whatever has that already is older. The former
    /// ones stay, for another story may have had the same number.
    /// </summary>
    public static void FollowStory(int former, int number)
    {
        if (!Instance.IsSolo)
            return;

        foreach (string root in new[] { BackupPath, SaveDataPath })
        {
            (string from, string to) = (Path.Combine(root, $"{former}"), Path.Combine(root, $"{number}"));
            FileUtility.DeleteDirectory(to);

            // A slot has one digit. What was damaged lies there under longer names.
            foreach (string file in Directory.Exists(from) ? Directory.GetFiles(from, "?", SearchOption.AllDirectories) : [])
            {
                if (Load(new UserSaveData(file)) is not { } save)
                    continue;

                (save.PlovraId, save.Path) = (number, Path.Combine(to, Path.GetRelativePath(from, file)));
                WriteData(save);
            }
        }
    }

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
