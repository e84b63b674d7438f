using Velmora.Engine.Sound;

namespace Velmora.Data.Resources;

/// <summary>The sounds of a story by their names.</summary>
public sealed class AudioClipCache : ResourceCache<AudioClip>
{
    protected override AudioClip? TryLoad(string name) =>
        ResourceProvider.LoadBytes(name) is { } file ? AudioClip.FromBytes(file, name) : null;
}
