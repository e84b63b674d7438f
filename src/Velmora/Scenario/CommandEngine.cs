using System.Globalization;
using Velmora.Engine.Objects;

namespace Velmora.Scenario;

/// <summary>Hosts the story that is being played and holds its package manifest.</summary>
public sealed class CommandEngine : Component
{
    public ScenarioManifest? Manifest { get; set; }

    /// <summary>The engine version that the story's scripts are written for; an error when the manifest names none.</summary>
    public int EngineVersion => int.Parse(Manifest?.Engine?.Version ?? "", CultureInfo.InvariantCulture);
}
