using System.Collections;
using Velmora.Data.User;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Scenario.Running;
using Velmora.Server;

namespace Velmora.Episodes;

// What is remembered of a game over: where the player goes on, and that this is paid for. It is written down before the server hears of it,
// which takes one price for a game over, however often it is asked. So nobody pays twice, whenever a game ends.
public sealed partial class GameManager
{
    /// <summary>The point that a receipt names when two were put back behind it: it counts at the next game over, whatever its number.</summary>
    private const int NextPoint = int.MaxValue;

    /// <summary>Two have come back to a game over from which this player had ordered to go on. That price is the only one.</summary>
    public bool IsGameOverPaid => !IsSolo && LoadedSaveData is { } save && ReadReceipt(save).Point > commonPoint;

    /// <summary>Where the player has ordered to go on, as long as the server may not know it; 0 for nowhere.</summary>
    public int OrderedWayOn => LoadedSaveData is not { } save ? 0
        : !IsSolo ? ReadReceipt(save).WayOn
        : save.OpenEvents.GetValueOrDefault(save.CommandId) is { Taken: [var commandId] } ? commandId
        : 0;

    /// <summary>Notes where the player is about to pay to go on.</summary>
    public void OrderWayOn(int commandId)
    {
        if (IsSolo)
            KeepOrder([commandId]);
        else
            WriteReceipt(LoadedSaveData!, commonPoint + 1, commandId);
    }

    /// <summary>The server has refused. What two have agreed on still holds, for the partner goes on.</summary>
    public void CancelWayOn()
    {
        if (IsSolo)
            KeepOrder([]);
    }

    /// <summary>Goes on from a game over. All that had to be paid is paid.</summary>
    /// <param name="commandId">Where.</param>
    /// <param name="isPassedOver">The player has never gone the way that was lost.</param>
    public IEnumerator GoOnAfterGameOver(int commandId, bool isPassedOver)
    {
        UserSaveData save = LoadedSaveData!;
        if (!IsSolo)
            WriteReceipt(save, commonPoint + 1, wayOn: 0);

        if (isPassedOver)
            ForgetLostWay(save, commandId);

        save.CommandId = commandId;
        save.OpenEvents.Clear();
        RestoreHistoryLog(commandId);
        WriteData(save);
        if (!IsSolo)
            CopyToCommonPoint(save);

        // The place is sent with the next save, should the server not hear of it now.
        GroupSaveType type = PartnerLink.IsPair && PartnerLink.IsMaster ? GroupSaveType.GameOverHost : GroupSaveType.GameOver;
        if (IsServed)
            yield return PageRequest.Wait(ApiManager.Instance.RequestGroupEpisodeSave(GroupScenarioIdentity, type, save));

        ResumeGame(commandId);
    }

    /// <summary>One player's order stands beside the place.</summary>
    private void KeepOrder(List<int> wayOn)
    {
        UserSaveData save = LoadedSaveData!;
        save.OpenEvents[save.CommandId] = new EventProgress { Taken = wayOn };
        WriteData(save);
    }

    /// <summary>Drops the texts of the way that has just ended in a game over, unless the story goes on in it.</summary>
    private void ForgetLostWay(UserSaveData save, int commandId)
    {
        if (save.HistoryTextIDs is not { } ids || ActiveThread.Alive() is not { } thread)
            return;

        int end = thread.CommandId;
        int start = FindWay(end);
        if (start != FindWay(commandId))
            ids.RemoveAll(id => id > start && id <= end);

        int FindWay(int place) => thread.Commands.LastOrDefault(way => way.Id < place && way switch
        {
            ConditionCommand branch => branch.End.Id > place,
            ChoiceCommand option => option.End.Id > place,
            _ => false,
        })?.Id ?? place;
    }

    /// <summary>Two are put back to a common point. What was paid for behind it still is.</summary>
    private static void KeepReceiptBehind(UserSaveData save, int point)
    {
        (int paid, int wayOn) = ReadReceipt(save);
        if (paid > point)
            WriteReceipt(save, NextPoint, wayOn);
    }

    /// <summary>The common point to which the way is paid for, and where the player goes on there, as long as the server may not know it.</summary>
    private static (int Point, int WayOn) ReadReceipt(UserSaveData save)
    {
        (int Point, int WayOn) read = default;
        FileIOManager.ReadBinary(ToReceiptPath(save), receipt =>
        {
            read.Point = receipt.ReadInt32();

            // Older games wrote it when all was paid, and nothing else.
            if (receipt.BaseStream.Position < receipt.BaseStream.Length)
                read.WayOn = receipt.ReadInt32();
        });
        return read;
    }

    private static void WriteReceipt(UserSaveData save, int point, int wayOn) => FileIOManager.WriteBinary(ToReceiptPath(save), receipt =>
    {
        receipt.Write(point);
        receipt.Write(wayOn);
    });

    private static string ToReceiptPath(UserSaveData save) => Path.Combine(ToCommonPointDirectory(save), "paid");
}
