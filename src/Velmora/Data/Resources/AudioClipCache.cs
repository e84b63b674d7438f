using Velmora.Engine.Sound;

namespace Velmora.Data.Resources;

/// <summary>The sounds of a story by their names. They are decoded while they play, so that the story does not wait for them.</summary>
public sealed class AudioClipCache : ResourceCache<AudioClip>
{
    protected override AudioClip? TryLoad(string name) =>
        ResourceProvider.LoadBytes(name) is { } file ? AudioClip.FromBytes(file, name, stream: true) : null;
}
