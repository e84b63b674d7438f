/*
 * Reports events of the story, of matching and of menus to the server as log requests. Each public
 * method picks an event name, a function that writes the record and how far the players are named,
 * and hands them to Send, which alone talks to ApiManager. ServerLogContext is the state shared
 * with the rest of the program: the ids are read from it, and some methods reset parts of it,
 * before or after the request as the event needs.
 */
using Velmora.Core.Constants;
using Velmora.Data.Master;
using Velmora.Debug.Preview;
using Velmora.Multiplayer;
using Velmora.Server;

namespace Velmora.Services;

/// <summary>Sends events of the story to the server's log. Nobody waits for an answer.</summary>
public static class ServerLogSender
{
    /// <summary>Whom an event names.</summary>
    private enum Players
    {
        Nobody,
        /// <summary>
        /// Counts as Always while GroupScenarioManager reports a joined room, and as Nobody
        /// otherwise.
        /// </summary>
        InRooms,
        Always,
    }

    /// <summary>How two players part.</summary>
    public enum BreakReason
    {
        /// <summary>
        /// The number itself goes into the record through a cast to int, so renumbering changes
        /// what is logged.
        /// </summary>
        MenuEnd = 0,
        Error = 1,
        AppClose = 2,
    }

    /// <summary>What is chosen in a menu.</summary>
    public enum SelectKind
    {
        /// <summary>
        /// Logged as a number too, so a new kind needs a value of its own and the old ones must
        /// keep theirs.
        /// </summary>
        None = 0,
        PrensentRuby = 1,
        PurchaseRuby = 2,
        PrensentTicket = 3,
        PurchaseTicket = 4,
        ShowEndingList = 5,
        PlayEnd = 6,
        Share = 7,
    }

    public static void SendStoryChapterStart()
    {
        // Without a chapter, that is with an id of null, "" or "0", nothing is sent.
        if (ServerLogContext.ChapterId is not (null or "" or "0"))
            Send(ServerLogEventNames.StoryChapterStart, ServerLogRecord.Story);
    }

    /// <param name="evaluation">The stars that the player gives; 0 for none.</param>
    public static void SendStoryEvaluate(int evaluation) =>
        Send(ServerLogEventNames.StoryEvaluate, () => ServerLogRecord.StoryEvaluate(evaluation));

    public static void SendStoryChapterRestart(bool sendBoth) =>
        Send(ServerLogEventNames.StoryChapterRestart, ServerLogRecord.Story, sendBoth: sendBoth);

    public static void SendMatchingChatApp(int chatToolId) =>
        Send(ServerLogEventNames.MatchingChatApp, () => ServerLogRecord.MatchingChatApp(chatToolId), Players.Nobody);

    public static void SendMatchingCreateRoom() =>
        Send(ServerLogEventNames.MatchingCreateRoom, ServerLogRecord.MatchingCreateRoom, Players.Nobody);

    public static void SendMatchingRoomSearch(string roomId) =>
        Send(ServerLogEventNames.MatchingRoomSearch, () => ServerLogRecord.MatchingRoomSearch(roomId), Players.Nobody);

    public static void SendMatchingFinish()
    {
        // Send writes the record at once, so resetting first means that anything read for this
        // event already sees the cleared reason.
        ServerLogContext.ResetGameOverReason();
        Send(ServerLogEventNames.MatchingFinish, ServerLogRecord.MatchingFinish);
    }

    public static void SendMatchingBreak(BreakReason reason) =>
        Send(ServerLogEventNames.MatchingBreak, () => ServerLogRecord.MatchingBreak((int)reason));

    public static void SendChoiceResult() => SendChoice(ServerLogEventNames.ChoiceResult, ServerLogRecord.ChoiceResult);

    public static void SendMajorityChoiceResult() =>
        SendChoice(ServerLogEventNames.MajorityChoiceResult, ServerLogRecord.MajorityChoiceResult);

    public static void SendCodeResult()
    {
        // The record has to be written before the answers are emptied. They are emptied even when
        // Send returns early, so old answers don't reach the next code.
        Send(ServerLogEventNames.CodeResult, ServerLogRecord.CodeResult);
        ServerLogContext.Answers = [];
        ServerLogContext.CodeResultPending = false;
    }

    public static void SendQTEResult() => Send(ServerLogEventNames.QteResult, ServerLogRecord.QTEResult, Players.InRooms);

    public static void SendQTEMashResult() => Send(ServerLogEventNames.QteMashResult, ServerLogRecord.QTEMashResult, Players.InRooms);

    public static void SendMenuSelect(SelectKind kind) =>
        Send(ServerLogEventNames.MenuSelect, () => ServerLogRecord.MenuSelect((int)kind), Players.InRooms);

    public static void SendScenarioChoice(string packageName) => Send(
        ServerLogEventNames.ScenarioChoice, () => ServerLogRecord.ScenarioChoice(packageName), Players.Nobody, isOfStory: false);

    public static void SendScenarioUnlockEnding() => Send(ServerLogEventNames.ScenarioUnlockEnding, ServerLogRecord.Nothing);

    /// <summary>A new story begins for one player.</summary>
    public static void SendScenarioMoveToSS() =>
        Send(ServerLogEventNames.ScenarioMoveToSs, ServerLogRecord.Nothing, Players.Nobody, isOfStory: false);

    /// <summary>A new story begins for two.</summary>
    public static void SendScenarioMoveToGS() =>
        Send(ServerLogEventNames.ScenarioMoveToGs, ServerLogRecord.Nothing, Players.Nobody, isOfStory: false);

    /// <summary>
    /// Sends first and clears the selection afterwards, for the same reason as with codes: the
    /// writer runs inside Send and may still need it.
    /// </summary>
    private static void SendChoice(string name, Func<string> write)
    {
        Send(name, write);
        ServerLogContext.SelectId = null;
        ServerLogContext.ChoiceSelected = false;
    }

    private static void Send(
        string name, Func<string> write, Players players = Players.Always, bool isOfStory = true, bool sendBoth = false)
    {
        // In editor mode or without an ApiManager the event is dropped, and write is not even
        // called.
        if (EditorInteractManager.IsInEditorMode || ApiManager.FindInstance() is not { } server)
            return;

        bool namesPlayers = players is Players.Always
            || (players is Players.InRooms && GroupScenarioManager.FindInstance() is { IsJoinedRoom: true });

        // The story's id is 0 for events outside a story and when the master data has no entry for
        // the package. Unnamed players go as 0 and null.
        server.RequestServerLogging(
            name,
            isOfStory ? MasterDataManager.GetPlovraMasterData(AppUtility.GetPackageName())?.PlovraId ?? 0 : 0,
            namesPlayers ? ServerLogContext.PlayerId : 0,
            namesPlayers ? ServerLogContext.PartnerMatchingIdentifiers : null,
            write(),
            sendBoth: sendBoth);
    }
}
