using Velmora.Wire;

namespace Velmora.Data.User.Answers;

/// <summary>The points that a watched video has brought.</summary>
public sealed class PointResult
{
    public int Point { get; set; }

    public static PointResult Unpack(WireValue value) => new() { Point = value.IntAt("point") };
}
