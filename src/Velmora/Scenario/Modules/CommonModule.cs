using Velmora.Data.User;
using Velmora.Scenario.Commands;
using Velmora.Services;
using Velmora.Services.Analytics;

namespace Velmora.Scenario.Modules;

/// <summary>Tells the statistics what the script marks.</summary>
public sealed class CommonModule : ModuleBase<CommonModule>
{
    private const string Keyword = "metrics";
    private const string ChoiceKey = "choice";

    /// <summary>True for a mark that says what the player has just chosen. Who comes back to the story does not choose it again.</summary>
    public static bool TellsChoice(ScenarioCommand command) => command is FunctionCommand { Name: Keyword, Arguments: [ChoiceKey, ..] };

    public override bool ApplyCommandToState(string name, IReadOnlyList<string> args, SceneState state, CommandEngine? engine)
    {
        if (name != Keyword)
            return false;

        if (args.Count > 0 && GameManager.FindInstance()?.LoadedSaveData is not null)
            Record(args[0], args.ElementAtOrDefault(1));

        return true;
    }

    private static void Record(string key, string? value)
    {
        if (key == ChoiceKey)
        {
            ServerLogContext.SelectId = value ?? ServerLogContext.SelectId;

            // A story can lead past a mark without asking; only what the player chose counts.
            UserLocalData settings = UserDataManager.Instance.UserLocal;
            if (!settings.IsChoiced)
                return;

            settings.IsChoiced = false;
        }

        MetricsAnalyticsData.Record(key, value ?? "");
    }
}
