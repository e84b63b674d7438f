namespace Velmora.Scenario.Modules;

/// <summary>Achievements. This build has nowhere to unlock them, so the command does nothing.</summary>
public sealed class SteamModule : ModuleBase<SteamModule>
{
    public override bool ApplyCommandToState(string name, IReadOnlyList<string> args, SceneState state, CommandEngine? engine) =>
        name == "unlock_achievement";
}
