using System.Numerics;

namespace Velmora.Models.Motions;

/// <summary>Where a bone is at one moment, and how it gets there from the moment before.</summary>
internal sealed record BoneFrame(uint frameNumber, Vector3 Position, Quaternion Rotation, byte[]? interpolation = null)
{
    /// <summary>Channels are the three directions; the last one is the rotation.</summary>
    public const int RotationChannel = 3;

    private const float Whole = 127;

    /// <summary>Seconds from the start.</summary>
    public float time => TimeOf(frameNumber);

    public static float TimeOf(uint frameNumber) => frameNumber * 0.033333335f;

    /// <summary>True when the channel changes evenly.</summary>
    public bool IsLinear(int channel) =>
        interpolation is null
        || (interpolation[channel] == interpolation[channel + 4] && interpolation[channel + 8] == interpolation[channel + 12]);

    /// <summary>One of the two points that bend the way of a channel: the part of the time, and the part of the change.</summary>
    public Vector2 ControlPoint(int channel, int which) => interpolation is null
        ? Vector2.Zero
        : new Vector2(interpolation[channel + (which * 8)], interpolation[channel + 4 + (which * 8)]) / Whole;
}
