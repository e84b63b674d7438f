using Velmora.Core.Util.Files;
using Velmora.Data.User;

namespace Velmora.Episodes;

// Where the saves lie. The folders depend on the way to play and on the partner, so every path is asked for anew.
public sealed partial class GameManager
{
    public const string USER_SAVE_DATA_ROOT = "data";
    public const string USER_GS_SAVE_DATA_ROOT = "gsdata";
    public const string USER_EPISODE_SAVE_DATA_DIRECTORY = "ep";
    public const string USER_PLOVRA_SAVE_DATA_DIRECTORY = "dm";
    public const string USER_SAVE_BACKUP_DIRECTORY = "bk";
    public const string USER_SCENARIO_SAVE_DATA_DIRECTORY = "ss";

    /// <summary>The folder of the saves below the player's data: one for playing alone, one for each play of two.</summary>
    public static string SaveDataRoot => !IsProductPackage() && Instance.IsSolo
        ? USER_SAVE_DATA_ROOT
        : Path.Combine(USER_GS_SAVE_DATA_ROOT, $"{Instance.GroupScenarioIdentity?.PlayerId ?? 0}");

    public static string SaveDataPath => ToPath(SaveDataRoot, USER_EPISODE_SAVE_DATA_DIRECTORY);

    public static string BackupPath => ToPath(SaveDataRoot, USER_SAVE_BACKUP_DIRECTORY);

    public static string PlovraSaveDataPath => ToPath(SaveDataRoot, USER_PLOVRA_SAVE_DATA_DIRECTORY);

    public static string ToSaveDataPath(int plovraId, int episodeId, int slot) =>
        Path.Combine(SaveDataPath, $"{plovraId}", $"{episodeId}", $"{slot}");

    public static string ToBackupDirectory(int plovraId, int episodeId) =>
        Path.Combine(BackupPath, $"{plovraId}", $"{episodeId}");

    /// <summary>The copy of a save as it was when the chapter began.</summary>
    public static string ToBackupPath(int plovraId, int episodeId, int chapterId, int slot) =>
        Path.Combine(ToBackupDirectory(plovraId, episodeId), $"{chapterId}", $"{slot}");

    public static string ToPlovraSaveDataPath(int plovraId) => Path.Combine(PlovraSaveDataPath, $"{plovraId}");

    /// <summary>The file of a story that is played with this partner; none where that is no plain name.</summary>
    public static string? ToScenarioSaveDataPath(int plovraId, string partnerMatchingIdentifier) =>
        FileUtility.CombineNames(ToPath(SaveDataRoot, USER_SCENARIO_SAVE_DATA_DIRECTORY), $"{plovraId}", partnerMatchingIdentifier);

    /// <summary>Deletes every save of this device.</summary>
    public static void DeleteAllSaveData()
    {
        FileUtility.DeleteDirectory(ToPath(USER_SAVE_DATA_ROOT, USER_PLOVRA_SAVE_DATA_DIRECTORY));
        FileUtility.DeleteDirectory(ToPath(USER_SAVE_DATA_ROOT, USER_EPISODE_SAVE_DATA_DIRECTORY));
        FileUtility.DeleteDirectory(ToPath(USER_SAVE_DATA_ROOT, USER_SAVE_BACKUP_DIRECTORY));
        FileUtility.DeleteDirectory(ToPath(USER_GS_SAVE_DATA_ROOT, ""));
    }

    private static string ToPath(string root, string folder) => Path.Combine(FileIOManager.PersistentDataPath, root, folder);
}
