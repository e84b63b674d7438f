using Velmora.Engine.Objects;

namespace Velmora.Engine.Sound;

/// <summary>What a game says of a video: which one, how long it is, and where its sound goes.</summary>
public sealed class VideoPlayer : Component
{
    /// <summary>The video's name; null while there is none.</summary>
    public string? ClipName { get; set; }

    /// <summary>The video's length in seconds.</summary>
    public float Length { get; set; }

    /// <summary>The source through which the video's sound is heard.</summary>
    public AudioSource? Output { get; set; }
}
