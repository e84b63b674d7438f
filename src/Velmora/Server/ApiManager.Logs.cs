using Velmora.Server.Requests;
using Velmora.Server.Transport;
using Velmora.Wire;
using static Velmora.Server.Transport.ApiCommand;

namespace Velmora.Server;

// What the server only keeps for those who run it. Nothing here shows a dialog.
public partial class ApiManager
{
    private readonly HashSet<string> reports = new(StringComparer.Ordinal);

    /// <summary>Writes an event of the story to the server's log.</summary>
    public ServerAnswer RequestServerLogging(
        string logType,
        int plovraId,
        int playerId,
        IReadOnlyList<string>? partnerMatchingIdentifiers,
        string data,
        bool sendBoth = false) => Send(
            [
                new(
                    "011008",
                    ("log_type", logType),
                    ("plovra_id", plovraId),
                    ("player_id", playerId),
                    ("data", data),
                    ("partner_matching_identifiers", Optional(partnerMatchingIdentifiers)),
                    ("send_both", sendBoth && partnerMatchingIdentifiers is not null ? (WireValue)true : null)),
            ],
            ApiHeaders.Quiet);

    /// <summary>Reports a batch that has failed: the batch as text, and the answer or the fault.</summary>
    public void RequestErrorReport(string request, string response) =>
        Report(new("011004", ("request", request), ("response", ReportMask.HideHome(response))));

    /// <summary>Reports an error or an exception of the game's log.</summary>
    public void RequestStackTraceReport(string condition, string type, string stackTrace) =>
        Report(new("011005", ("condition", ReportMask.HideHome(condition)), ("type", type), ("trace", ReportMask.HideHome(stackTrace))));

    /// <summary>Logs a choice of the player.</summary>
    public ServerAnswer RequestUserChoice(ChoiceLogRequest choice) => Send([choice.ToCommand()], ApiHeaders.Quiet);

    /// <summary>Logs figures of a chapter.</summary>
    public ServerAnswer RequestSurvey(ChapterLogRequest chapter) => Send([chapter.ToCommand()]);

    /// <summary>
    /// What fails again and again in the same way is reported once in a run. A report that does not arrive is lost, but before the sign-in
    /// none even goes out, and the next one of that kind has to.
    /// </summary>
    private void Report(ApiCommand report)
    {
        string text = report.ToWire().ToString();
        if (reports.Add(text) && Send([report], ApiHeaders.Silent) is { IsDone: true, IsAccepted: false })
            reports.Remove(text);
    }
}
