using Velmora.Data.User;

namespace Velmora.Episodes;

// Taking over the saves that the server sends.
public sealed partial class GameManager
{
    /// <summary>
    /// Takes over saves from the server's answer. A local save keeps its own position while it is in the same chapter, unless
    /// the server has put it back to the chapter's start.
    /// </summary>
    public void ResponseSaveData(IEnumerable<UserSaveData> saves)
    {
        foreach (UserSaveData save in saves)
            TakeOver(save);
    }

    /// <summary>Takes over the player's names from the server's answer, but for one that the server has not heard of yet.</summary>
    public void ResponsePlovraSaveData(IEnumerable<UserPlovraSaveData> plovraSaves)
    {
        foreach (UserPlovraSaveData sent in plovraSaves)
        {
            LoadedPlovraSaveData = LoadPlovraSaveDataCreateIfMissing(sent.PlovraId);

            if (LoadedPlovraSaveData.PlovraId != sent.PlovraId || LoadedPlovraSaveData.IsDirty)
                continue;

            LoadedPlovraSaveData.NickName = sent.NickName;
            WriteData(LoadedPlovraSaveData);
        }
    }

    /// <summary>Turns what the server keeps of a two-player story into the local save, unless that is in the chapter already.</summary>
    public void UserScenarioSaveDataIndividualToUserSaveData(
        UserScenarioSaveDataIndividual sent, PlayerEndingData? progress, int plovraId, int episodeId, int slot)
    {
        bool isNew = LoadSaveData(plovraId, episodeId, slot) is null;
        UserSaveData local = LoadSaveDataCreateIfMissing(plovraId, episodeId, slot);
        if (local.PlovraId != plovraId || local.EpisodeId != sent.EpisodeId || local.ChapterId == sent.ChapterId)
            return;

        local.ChapterId = sent.ChapterId;
        local.CommandId = sent.CommandId;
        local.SyncCommandId = sent.SyncCommandId;
        local.StoryId = sent.StoryId;
        local.Serial = sent.Serial;
        local.Round = progress?.LatestRound ?? 0;

        // Who plays alone sends none of these flags, so the server has them only from elsewhere.
        if (isNew || !IsSolo)
            local.EndFlags = progress?.EndFlags.Clone() ?? new();

        local.ChapterFlags = sent.ChapterFlag.Clone();
        WriteOtherChapter(local);
    }

    private static void TakeOver(UserSaveData sent)
    {
        UserSaveData local = LoadSaveDataCreateIfMissing(sent.PlovraId, sent.EpisodeId, sent.SaveSlot);
        if (local.PlovraId != sent.PlovraId || local.EpisodeId != sent.EpisodeId)
            return;

        if (local.ChapterId != sent.ChapterId)
        {
            local.StoryId = sent.StoryId;
            local.ChapterId = sent.ChapterId;
            local.LanguageId = sent.LanguageId;
            local.CommandId = sent.CommandId;
            local.SaveSlot = sent.SaveSlot;
            local.LastPlayedAt = sent.LastPlayedAt;
            local.Serial = sent.Serial;
            local.Version = sent.Version;
            local.Point = sent.ChapterId - 1;
            WriteOtherChapter(local);
        }
        else if (sent.CommandId == 0)
        {
            CopyBackupToSaveIfExists(sent.PlovraId, sent.EpisodeId, sent.ChapterId, sent.SaveSlot);
            local = LoadSaveDataCreateIfMissing(sent.PlovraId, sent.EpisodeId, sent.SaveSlot);
            local.CommandId = 1;
            local.Serial = sent.Serial;
            local.LastPlayedAt = sent.LastPlayedAt;
            local.Point = sent.ChapterId - 1;
            WriteData(local);
        }
    }
}
