using System.Runtime.InteropServices;

namespace Velmora.Engine.Backends.Desktop.Graphics;

/// <summary>
/// Everything that decides what a frame looks like, written down as plain bytes, to tell whether the next one looks the same.
/// Whatever is drawn in a new way belongs in here too.
/// </summary>
internal sealed class FrameRecord
{
    private byte[] bytes = new byte[4096];
    private byte[] before = [];
    private int count;
    private int countBefore;

    public void Add<T>(T value)
        where T : unmanaged => Add(new ReadOnlySpan<T>(in value));

    public void Add<T>(ReadOnlySpan<T> values)
        where T : unmanaged
    {
        ReadOnlySpan<byte> added = MemoryMarshal.AsBytes(values);
        if (bytes.Length - count < added.Length)
            Array.Resize(ref bytes, (count + added.Length) * 2);

        added.CopyTo(bytes.AsSpan(count));
        count += added.Length;
    }

    /// <summary>Ends a frame; true when it looks like the one before.</summary>
    public bool EndsLikeBefore()
    {
        bool isSame = bytes.AsSpan(0, count).SequenceEqual(before.AsSpan(0, countBefore));
        (bytes, before) = (before, bytes);
        (count, countBefore) = (0, count);
        return isSame;
    }
}
