namespace Velmora.Scenario.Commands.Events;

/// <summary>A challenge to tap at the right moment.</summary>
public sealed class TimingQteCommand : EventCommand
{
    /// <summary>Seconds that the needle takes for one turn.</summary>
    public float PointInterval { get; init; }

    /// <summary>The size of the zone that counts as a success.</summary>
    public float SuccessRange { get; init; }

    /// <summary>Where that zone starts.</summary>
    public float SuccessAngle { get; init; }

    /// <summary>A beam of light that swings over the screen in place of the ring; empty for the ring.</summary>
    public string BeamPath { get; init; } = "";

    /// <summary>What the beam has to meet.</summary>
    public string TargetPath { get; init; } = "";

    /// <summary>Played without waiting for the partner.</summary>
    public bool SoloPlay { get; init; }

    public override string ToString() => Label("TIMING QTE");
}
