using Velmora.Data.User;
using Velmora.Services;
using Velmora.Services.Analytics;

namespace Velmora.Scenario.Modules;

/// <summary>Tells the statistics what the script marks.</summary>
public sealed class CommonModule : ModuleBase<CommonModule>
{
    public override bool ApplyCommandToState(string name, IReadOnlyList<string> args, SceneState state, CommandEngine? engine)
    {
        if (name != "metrics")
            return false;

        if (args.Count > 0 && GameManager.FindInstance()?.LoadedSaveData is not null)
            Record(args[0], args.ElementAtOrDefault(1));

        return true;
    }

    private static void Record(string key, string? value)
    {
        if (key == "choice")
        {
            ServerLogContext.SelectId = value ?? ServerLogContext.SelectId;

            // A script that is replayed passes its choices again; only what the player chose counts.
            UserLocalData settings = UserDataManager.Instance.UserLocal;
            if (!settings.IsChoiced)
                return;

            settings.IsChoiced = false;
        }

        MetricsAnalyticsData.Record(key, value ?? "");
    }
}
