using Velmora.Engine.Sound;

namespace Velmora.Data.Resources;

/// <summary>The sounds of a story by their names. A new cache keeps all; its owner can set how many.</summary>
public sealed class AudioClipCache : ResourceCache<AudioClip>
{
    /// <summary>Larger files are decoded while they play.</summary>
    private const int LargestDecodedAtOnce = 65536;

    private int maxCount;

    /// <summary>Limits the number of sounds; 0 sets no limit.</summary>
    public void SetMaxCount(int count)
    {
        maxCount = count;
        Trim();
    }

    protected override bool IsFull() => maxCount > 0 && Kept.Count >= maxCount;

    protected override AudioClip? TryLoad(string name) =>
        ResourceProvider.LoadBytes(name) is { } file ? AudioClip.FromBytes(file, name, stream: file.Length > LargestDecodedAtOnce) : null;
}
