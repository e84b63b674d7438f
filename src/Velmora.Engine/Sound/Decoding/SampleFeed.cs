using System.Numerics;

namespace Velmora.Engine.Sound.Decoding;

/// <summary>Gives one voice the frames of its clip, again and again from the start; the voice decides where it ends.</summary>
internal abstract class SampleFeed
{
    /// <summary>The next frame; false when it is not there yet. Called while sound is rendered, so it neither waits nor allocates.</summary>
    public abstract bool TryNext(out Vector2 frame);

    /// <summary>Gets frames ready; called off the rendering thread, often enough to stay ahead of it.</summary>
    public virtual void Fill()
    {
    }
}
