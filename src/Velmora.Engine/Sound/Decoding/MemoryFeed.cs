using System.Numerics;

namespace Velmora.Engine.Sound.Decoding;

/// <summary>Feeds a voice from a clip that was decoded whole.</summary>
internal sealed class MemoryFeed(Vector2[] frames, long start) : SampleFeed
{
    private long next = start;

    public override bool TryNext(out Vector2 frame)
    {
        frame = frames[next];
        next = next + 1 < frames.Length ? next + 1 : 0;
        return true;
    }
}
