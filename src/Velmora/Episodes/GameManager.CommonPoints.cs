using System.Collections;
using Velmora.Core.Util.Files;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Multiplayer.Steps;
using Velmora.Scenario.Running;
using Velmora.Server;

namespace Velmora.Episodes;

// The places at which two players stood together. One of them can be a step ahead when the other one's game ends, or come back with an
// older save, so all of the chapter are kept: whoever comes back finds the partner at one of them.
public sealed partial class GameManager
{
    /// <summary>Below it lie copies of a save, counted from 1 in each chapter.</summary>
    private const string CommonPointDirectory = "common";

    /// <summary>Saves where both players stand, here and on the server.</summary>
    public IEnumerator SaveCommonPoint()
    {
        KeepCommonPoint();
        yield return ServerRetry.UntilAccepted(() => ApiManager.Instance.RequestGroupEpisodeSave(
            GroupScenarioIdentity, PartnerLink.IsMaster ? GroupSaveType.SyncCommandHost : GroupSaveType.SyncCommand, LoadedSaveData!), WayOutOfRoom);
    }

    /// <summary>Both players have done the same up to here.</summary>
    public void KeepCommonPoint()
    {
        SaveGame(shouldUpdateSyncPoint: true);
        if (LoadedSaveData is { } save)
            CopyToCommonPoint(save);
    }

    /// <summary>Both players go on from where the save stands.</summary>
    public static void CopyToCommonPoint(UserSaveData save) =>
        FileIOManager.WriteBinary(ToCommonPointPath(save, LastCommonPoint(save) + 1), save.Write);

    /// <summary>
    /// Waits until the partner starts the story too, and puts the save to the last place at which both stood. One of them may have begun
    /// the next chapter already, and the other one follows.
    /// </summary>
    private IEnumerator MeetPartner(PlovraMasterData plovra, UserSaveData save)
    {
        int own = LastCommonPoint(save);
        (int Chapter, int Point) partner = default;
        yield return PartnerLink.Controller.Steps.Begin($"{save.ChapterId}:{own}", place => partner = ReadPlace(place));

        // Nobody is more than one chapter or one step behind, unless a save was lost. Then both go back to where each has been.
        if (partner.Chapter == save.ChapterId + 1 || Math.Abs(partner.Chapter - save.ChapterId) > 1)
        {
            int chapter = partner.Chapter == save.ChapterId + 1 ? partner.Chapter : 1;
            yield return ServerRetry.UntilAccepted(
                () => ApiManager.Instance.RequestGroupEpisodeStart(
                    plovra.PlovraId, save.EpisodeId, chapter, endingId: 0, GroupScenarioIdentity, isResumed: false),
                WayOutOfRoom);
            BeginChapter(save, chapter);
        }
        else
        {
            bool isKnown = partner.Chapter == save.ChapterId && Math.Abs(partner.Point - own) <= 1;
            GoToCommonPoint(save, isKnown ? Math.Min(own, partner.Point) : 0);
        }

        // Conditions ask for the flags of both as they were there.
        LoadedSaveData = save;
        yield return SyncPoint.Meet(PartnerLink.Controller.Steps);
    }

    private static (int Chapter, int Point) ReadPlace(string place) =>
        place.Split(':') is [var chapter, var point] && int.TryParse(chapter, out int chapterId) && int.TryParse(point, out int number)
            ? (chapterId, Math.Max(0, number))
            : default;

    /// <summary>Puts the save back to a common point, or to the chapter's start when this game does not know that one.</summary>
    private static void GoToCommonPoint(UserSaveData save, int number)
    {
        save.ForgetWay();
        if (number == 0 || !FileIOManager.ReadBinary(ToCommonPointPath(save, number), save.Read))
        {
            if (!FileIOManager.ReadBinary(ToBackupPath(save.PlovraId, save.EpisodeId, save.ChapterId, save.SaveSlot), save.Read))
                BeginChapter(save, save.ChapterId);
        }

        // What came after it happens anew.
        for (int later = LastCommonPoint(save); later > number; later--)
            FileIOManager.Delete(ToCommonPointPath(save, later));

        WriteData(save);
    }

    /// <summary>A chapter begins, and so do the common points. Those of other chapters lead nowhere any more.</summary>
    private static void ForgetCommonPoints(UserSaveData save) =>
        FileUtility.DeleteDirectory(Path.Combine(ToPath(SaveDataRoot, CommonPointDirectory), $"{save.PlovraId}", $"{save.EpisodeId}"));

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
