using System.Collections;
using Velmora.Data.User;
using Velmora.Scenario.Running;
using Velmora.Server;

namespace Velmora.Episodes;

// The places at which two players stood together. One of them can be a step ahead when the other one's game ends, so the last two
// are kept: whoever comes back finds the partner at one of them.
public sealed partial class GameManager
{
    /// <summary>Below it lie copies of a save, counted from 1 in each chapter.</summary>
    private const string CommonPointDirectory = "common";

    /// <summary>Saves where both players stand, here and on the server.</summary>
    public IEnumerator SaveCommonPoint()
    {
        KeepCommonPoint();
        yield return ServerRetry.UntilAccepted(() => ApiManager.Instance.RequestGroupEpisodeSave(
            GroupScenarioIdentity, PartnerLink.IsMaster ? GroupSaveType.SyncCommandHost : GroupSaveType.SyncCommand, LoadedSaveData!));
    }

    /// <summary>Both players have done the same up to here.</summary>
    public void KeepCommonPoint()
    {
        if (LoadedSaveData is not { } save)
            return;

        SaveGame(shouldUpdateSyncPoint: true);
        int number = LastCommonPoint(save) + 1;
        FileIOManager.WriteBinary(ToCommonPointPath(save, number), save.Write);
        FileIOManager.Delete(ToCommonPointPath(save, number - 2));
    }

    /// <summary>The number of the last common point of the save's chapter; 0 for its start.</summary>
    private static int LastCommonPoint(UserSaveData save)
    {
        string folder = Path.GetDirectoryName(ToCommonPointPath(save, 0))!;
        return !Directory.Exists(folder) ? 0 : Directory.EnumerateFiles(folder)
            .Select(file => int.TryParse(Path.GetFileName(file), out int number) ? number : 0)
            .DefaultIfEmpty(0)
            .Max();
    }

    private static string ToCommonPointPath(UserSaveData save, int number) => Path.Combine(
        ToPath(SaveDataRoot, CommonPointDirectory), $"{save.PlovraId}", $"{save.EpisodeId}", $"{save.ChapterId}", $"{number}");
}
