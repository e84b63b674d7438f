using System.Collections;
using Velmora.Core.Util.Files;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.Tasks;
using Velmora.Scenario;
using Velmora.Server;

namespace Velmora.Episodes;

// Reading and writing the saves.
public sealed partial class GameManager
{
    public const int TEMPORARY_SLOT = 0;
    public const int DEFAULT_SAVE_SLOT = 1;

    private bool isSavingFailed;

    /// <summary>Tells the player of a place that was lost. No story starts before that is read.</summary>
    private FrameTask? lossNotice;

    /// <summary>Reads a record from its file; false when there is none or it cannot be read.</summary>
    public static bool ReadData(IBinaryRecord record) => FileIOManager.ReadBinary(record);

    /// <summary>Writes a record to its file; one that could not be written is reported and keeps its old content.</summary>
    public static bool WriteData(IBinaryRecord record) => FileIOManager.WriteBinary(record);

    /// <summary>Keeps a copy of the save under its chapter.</summary>
    public static bool WriteBackupData(UserSaveData save) => FileIOManager.WriteBinary(
        ToBackupPath(save.PlovraId, save.EpisodeId, save.ChapterId, save.SaveSlot), save.Write);

    /// <summary>The save of a slot; in place of a damaged one, the start of its chapter. None when there is neither.</summary>
    public static UserSaveData? LoadSaveData(int plovraId, int episodeId, int slot)
    {
        string path = ToSaveDataPath(plovraId, episodeId, slot);
        bool wasThere = FileIOManager.Exists(path);
        if (Load(new UserSaveData(path)) is { } save)
            return save;

        // A save that stays where it is could not be opened. A damaged one was put aside.
        return wasThere && !FileIOManager.Exists(path) ? RestoreChapter(plovraId, episodeId, slot) : null;
    }

    /// <summary>The save of a slot; a new one is not written yet.</summary>
    public static UserSaveData LoadSaveDataCreateIfMissing(int plovraId, int episodeId, int slot) =>
        LoadSaveData(plovraId, episodeId, slot) ?? new UserSaveData(ToSaveDataPath(plovraId, episodeId, slot))
        {
            PlovraId = plovraId,
            EpisodeId = episodeId,
            SaveSlot = slot,
        };

    public static bool ExistsSaveData(int plovraId, int episodeId, int slot) => LoadSaveData(plovraId, episodeId, slot) is not null;

    /// <summary>Whether there is a copy of how a chapter began.</summary>
    public static bool ExistsBackupData(int plovraId, int episodeId, int chapterId, int slot) =>
        Load(new UserSaveData(ToBackupPath(plovraId, episodeId, chapterId, slot))) is not null;

    public static void DeleteSaveData(int plovraId, int episodeId, int slot) =>
        FileIOManager.Delete(ToSaveDataPath(plovraId, episodeId, slot));

    /// <summary>Deletes the copies of all chapters and all slots of an episode.</summary>
    public static void DeleteBackupData(int plovraId, int episodeId) =>
        FileUtility.DeleteDirectory(ToBackupDirectory(plovraId, episodeId));

    public static void DeleteBackupData(int plovraId, int episodeId, int chapterId, int slot) =>
        FileIOManager.Delete(ToBackupPath(plovraId, episodeId, chapterId, slot));

    /// <summary>Puts the save back to how it was when the chapter began; false when no copy of just that save is there.</summary>
    public static bool CopyBackupToSaveIfExists(int plovraId, int episodeId, int chapterId, int slot)
    {
        if (Load(new UserSaveData(ToBackupPath(plovraId, episodeId, chapterId, slot))) is not { } backup
            || (backup.PlovraId, backup.EpisodeId, backup.ChapterId, backup.SaveSlot) != (plovraId, episodeId, chapterId, slot))
            return false;

        backup.Path = ToSaveDataPath(plovraId, episodeId, slot);
        return WriteData(backup);
    }

    public static UserPlovraSaveData? LoadPlovraSaveData(int plovraId) => Load(new UserPlovraSaveData(ToPlovraSaveDataPath(plovraId)));

    public static UserPlovraSaveData LoadPlovraSaveDataCreateIfMissing(int plovraId) =>
        LoadPlovraSaveData(plovraId) ?? new UserPlovraSaveData(ToPlovraSaveDataPath(plovraId)) { PlovraId = plovraId };

    public static void DeletePlovraSaveData(int plovraId) => FileIOManager.Delete(ToPlovraSaveDataPath(plovraId));

    /// <summary>The place in a story that is played with one partner; a new one is not written yet.</summary>
    /// <exception cref="ArgumentException">The partner's identifier is no plain name.</exception>
    public static UserScenarioSaveData LoadScenarioSaveDataCreateIfMissing(int plovraId, string partnerMatchingIdentifier)
    {
        string path = ToScenarioSaveDataPath(plovraId, partnerMatchingIdentifier)
            ?? throw new ArgumentException("This names no file.", nameof(partnerMatchingIdentifier));
        UserScenarioSaveData save = Load(new UserScenarioSaveData(path)) ?? new UserScenarioSaveData(path);
        (save.PlovraID, save.PartnerMatchingIdentifier) = (plovraId, partnerMatchingIdentifier);
        return save;
    }

    /// <summary>Saves where the script stands, if need be as the point that both players have reached.</summary>
    public void SaveGame(bool shouldUpdateSyncPoint)
    {
        if (LoadedSaveData is not { } save || ActiveThread.Alive() is not { } thread || Engine?.EngineVersion != 1)
            return;

        NotePlace(save, thread);
        if (shouldUpdateSyncPoint)
            save.SyncCommandId = thread.CommandId;

        TellWhenSavingFails(WriteData(save));
    }

    /// <summary>Writes the present place into another slot. The player goes on in the own one.</summary>
    public void SaveGame(int slot)
    {
        if (LoadedSaveData is not { } save || ActiveThread.Alive() is not { } thread || Engine?.EngineVersion != 1)
            return;

        int own = save.SaveSlot;
        SetSlot(slot);
        NotePlace(save, thread);
        TellWhenSavingFails(FileIOManager.WriteBinary(ToSaveDataPath(save.PlovraId, save.EpisodeId, slot), save.Write));
        SetSlot(own);
    }

    /// <summary>Says which slot the present place belongs to.</summary>
    public void SetSlot(int slot) => LoadedSaveData?.SaveSlot = slot;

    /// <summary>
    /// Keeps how long an open choice, lock or challenge has run, and the taps that have counted. All else stays as it was when it began
    /// to ask: what has happened since then happens anew.
    /// </summary>
    public void SaveOpenEvents()
    {
        if (LoadedSaveData is not { OpenEvents.Count: > 0 } save
            || ActiveThread.Alive()?.CommandId != save.CommandId
            || Load(new UserSaveData(save.Path)) is not { } asked)
            return;

        foreach ((int id, EventProgress progress) in asked.OpenEvents)
        {
            if (save.OpenEvents.GetValueOrDefault(id) is { } now)
                (progress.SecondsPassed, progress.Taps) = (now.SecondsPassed, now.Taps);
        }

        WriteData(asked);
    }

    /// <summary>Uploads the saves that have changed.</summary>
    public void UpdateRemoteUserData() => ApiManager.FindInstance()?.RequestSaveUserData(LoadedSaveData, LoadedPlovraSaveData);

    /// <summary>The same for whoever has to know how it ends.</summary>
    public void RequestSaveData(Action? onSuccess, Action? onFailed)
    {
        StartTask(Send());

        IEnumerator Send()
        {
            ServerAnswer answer = ApiManager.Instance.RequestSaveUserData(LoadedSaveData, LoadedPlovraSaveData);
            yield return answer;
            (answer.IsAccepted ? onSuccess : onFailed)?.Invoke();
        }
    }

    private static void NotePlace(UserSaveData save, CommandThread thread)
    {
        save.CommandId = thread.CommandId;
        save.LastPlayedAt = Clock.LocalNow.ToString("yyyy-MM-dd HH:mm:ss");
    }

    /// <summary>Once, since the game saves at every line.</summary>
    private void TellWhenSavingFails(bool isSaved)
    {
        if (!isSaved && !isSavingFailed)
            GlobalSceneManager.ShowMessageModal(MasterDataManager.I18N("SAVE_FAILED_MESSAGE"), MasterDataManager.I18N("SAVE_FAILED"), null);

        isSavingFailed = !isSaved;
    }

    /// <summary>Goes back to the start of the last chapter that was begun, and tells the player.</summary>
    private static UserSaveData? RestoreChapter(int plovraId, int episodeId, int slot)
    {
        string copies = ToBackupDirectory(plovraId, episodeId);
        bool isRestored = Directory.Exists(copies) && Directory.GetDirectories(copies)
            .Select(folder => int.TryParse(Path.GetFileName(folder), out int chapter) ? chapter : 0)
            .OrderDescending()
            .Any(chapter => CopyBackupToSaveIfExists(plovraId, episodeId, chapter, slot));

        Instance.lossNotice = Instance.StartTask(GlobalSceneManager.TellPlayer(
            MasterDataManager.I18N(isRestored ? "SAVE_RESTORED_MESSAGE" : "SAVE_DAMAGED_MESSAGE"), MasterDataManager.I18N("SAVE_DAMAGED")));
        return isRestored ? Load(new UserSaveData(ToSaveDataPath(plovraId, episodeId, slot))) : null;
    }

    private static T? Load<T>(T record)
        where T : class, IBinaryRecord => ReadData(record) ? record : null;
}
