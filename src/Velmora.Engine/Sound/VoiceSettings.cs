namespace Velmora.Engine.Sound;

/// <summary>What a source tells all its voices, from the main thread, while they play on another.</summary>
internal sealed class VoiceSettings
{
    public float Volume { get; set; } = 1;

    public bool IsMuted { get; set; }

    public bool IsLooping { get; set; }

    public MixerGroup? Group { get; set; }

    public float Gain => IsMuted ? 0 : Volume * (Group?.TotalGain ?? 1);
}
