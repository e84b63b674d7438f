using Velmora.Core.Constants;

namespace Velmora.Services;

/// <summary>Sends events of the story to the server's log. Until there is a server they go to the game's own log.</summary>
public static class ServerLogSender
{
    public static void SendChoiceResult() => SendChoice(ServerLogEventNames.ChoiceResult);

    public static void SendMajorityChoiceResult() => SendChoice(ServerLogEventNames.MajorityChoiceResult);

    public static void SendCodeResult()
    {
        Send(ServerLogEventNames.CodeResult);
        ServerLogContext.Answers = [];
        ServerLogContext.CodeResultPending = false;
    }

    public static void SendQTEResult() => Send(ServerLogEventNames.QteResult);

    public static void SendQTEMashResult() => Send(ServerLogEventNames.QteMashResult);

    private static void SendChoice(string name)
    {
        Send(name);
        ServerLogContext.SelectId = null;
        ServerLogContext.ChoiceSelected = false;
    }

    private static void Send(string name) => Log.Info($"Server event: {name}");
}
