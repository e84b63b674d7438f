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

    /// <summary>The number of the last common point. Both games count alike, also when one of them could not write its copy.</summary>
    private int commonPoint;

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
    private void CopyToCommonPoint(UserSaveData save) => FileIOManager.WriteBinary(ToCommonPointPath(save, ++commonPoint), save.Write);

    /// <summary>
    /// Waits until the partner starts the story too, and puts the save to the last place of which both have a copy. One of them may have
    /// begun the next chapter already, and the other one follows.
    /// </summary>
    private IEnumerator MeetPartner(PlovraMasterData plovra, UserSaveData save)
    {
        int[] own = FindCommonPoints(save);
        (int Chapter, int[] Points) partner = (0, []);
        yield return PartnerLink.Controller.Steps.Begin($"{save.ChapterId}:{string.Join(',', own)}", place => partner = ReadPlace(place));

        // Nobody is more than one chapter behind, unless a save was lost. Then both go back to where each has been.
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
            GoToCommonPoint(save, partner.Chapter == save.ChapterId ? own.Intersect(partner.Points).DefaultIfEmpty(0).Max() : 0);
        }

        // Conditions ask for the flags of both as they were there.
        LoadedSaveData = save;
        yield return SyncPoint.Meet(PartnerLink.Controller.Steps);
    }

    /// <summary>What a partner's game says of its place; chapter 0 when that can be none.</summary>
    private static (int Chapter, int[] Points) ReadPlace(string place) =>
        place.Split(':') is [var chapter, var points] && int.TryParse(chapter, out int chapterId) && chapterId >= 1
            ? (chapterId, [.. points.Split(',').Select(ToNumber)])
            : (0, []);

    /// <summary>Puts the save back to a common point, or to the chapter's start when this game does not know that one.</summary>
    private void GoToCommonPoint(UserSaveData save, int number)
    {
        save.ForgetWay();
        if (number == 0 || !FileIOManager.ReadBinary(ToCommonPointPath(save, number), save.Read))
        {
            if (!FileIOManager.ReadBinary(ToBackupPath(save.PlovraId, save.EpisodeId, save.ChapterId, save.SaveSlot), save.Read))
                BeginChapter(save, save.ChapterId);
        }

        // What came after it happens anew.
        foreach (int later in FindCommonPoints(save).Where(point => point > number))
            FileIOManager.Delete(ToCommonPointPath(save, later));

        KeepReceiptBehind(save, number);
        commonPoint = number;
        WriteData(save);
    }

    /// <summary>A chapter begins, and so do the common points. Those of other chapters lead nowhere any more.</summary>
    private static void ForgetCommonPoints(UserSaveData save)
    {
        Instance.commonPoint = 0;
        FileUtility.DeleteDirectory(Path.Combine(ToPath(SaveDataRoot, CommonPointDirectory), $"{save.PlovraId}", $"{save.EpisodeId}"));
    }

    /// <summary>The common points of the save's chapter and round of which this game has a copy that can be read.</summary>
    private static int[] FindCommonPoints(UserSaveData save)
    {
        string folder = ToCommonPointDirectory(save);
        return !Directory.Exists(folder) ? [] :
        [
            .. Directory.GetFiles(folder)
                .Where(file => ToNumber(Path.GetFileName(file)) > 0)
                .Select(file => new UserSaveData(file))
                .Where(copy => FileIOManager.ReadBinary(copy.Path, copy.Read) && copy.Round == save.Round)
                .Select(copy => ToNumber(Path.GetFileName(copy.Path))),
        ];
    }

    private static int ToNumber(string text) => int.TryParse(text, out int number) ? number : 0;

    private static string ToCommonPointPath(UserSaveData save, int number) => Path.Combine(ToCommonPointDirectory(save), $"{number}");

    private static string ToCommonPointDirectory(UserSaveData save) => Path.Combine(
        ToPath(SaveDataRoot, CommonPointDirectory), $"{save.PlovraId}", $"{save.EpisodeId}", $"{save.ChapterId}");
}
