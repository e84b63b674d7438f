using Velmora.Core.Constants;

namespace Velmora.Episodes;

// What links that open the game ask for.
public sealed partial class AppManager : GlobalSceneManager.SceneLoadedResponder
{
    private const string ReferrerName = "referrer";

    /// <summary>What tells where players come from is short; it travels in the head of every request.</summary>
    private const int LongestReferrer = 100;

    static AppManager() => GameLoop.Resetting += PendingCommands.Clear;

    /// <summary>Links that wait for the main scene, by their names. All that the game knows today are carried out at once.</summary>
    public static Dictionary<string, DeepLinkCommand> PendingCommands { get; } = new(StringComparer.Ordinal);

    /// <summary>Does what a link says, unless one of its name waits already; false when the game cannot do it.</summary>
    public static bool AddCommand(string name, IReadOnlyDictionary<string, string> parameters) =>
        !PendingCommands.ContainsKey(name) && ExecuteCommand(new DeepLinkCommand(name, parameters));

    public static bool ExecuteCommand(DeepLinkCommand command)
    {
        if (command.Name != ReferrerName || !command.Parameters.TryGetValue(ReferrerName, out string? referrer))
            return false;

        AppUtility.SetReferrer(referrer.Length <= LongestReferrer ? referrer : referrer[..LongestReferrer]);
        return true;
    }

    public static void ExecutePendingCommands(params string[] names)
    {
        foreach (string name in names)
        {
            if (PendingCommands.TryGetValue(name, out DeepLinkCommand? command))
                ExecuteCommand(command);
        }
    }

    public void OnSceneLoaded(string sceneName)
    {
        if (sceneName is SceneNames.Main or SceneNames.TabletMain)
            ExecutePendingCommands("plovra", "episode");
    }

    /// <summary>What a link names, and what it says about that.</summary>
    public sealed record DeepLinkCommand(string Name, IReadOnlyDictionary<string, string> Parameters);
}
