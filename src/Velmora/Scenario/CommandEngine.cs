using Velmora.Data.Stories;
namespace Velmora.Scenario;

/// <summary>Hosts the story that is being played and holds its package manifest.</summary>
public sealed class CommandEngine : Component
{
    public ScenarioManifest? Manifest { get; set; }

    /// <summary>The engine version that the story's scripts are written for; 0 when the manifest names none.</summary>
    public int EngineVersion => int.TryParse(Manifest?.Engine?.Version, out int version) ? version : 0;
}
