namespace Velmora.Services;

/// <summary>Sends events of the story to the server's log. Until there is a server they go to the game's own log.</summary>
public static class ServerLogSender
{
    public static void SendChoiceResult() => SendChoice("choice_result");

    public static void SendMajorityChoiceResult() => SendChoice("majority_choice_result");

    public static void SendCodeResult()
    {
        Send("code_result");
        ServerLogContext.Answers = [];
        ServerLogContext.CodeResultPending = false;
    }

    public static void SendQTEResult() => Send("qte_result");

    public static void SendQTEMashResult() => Send("qte_mash_result");

    private static void SendChoice(string name)
    {
        Send(name);
        ServerLogContext.SelectId = null;
        ServerLogContext.ChoiceSelected = false;
    }

    private static void Send(string name) => Log.Info($"Server event: {name}");
}
