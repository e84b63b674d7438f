/*
 * Turns lists of bone frames, morph frames and chain switches into the bytes of a motion file for
 * the tests. ToBytes writes the sections in the fixed order a loader expects, each led by its
 * count, and Text gives names their fixed width. Entries keep the order of the lists, unsorted and
 * with duplicates, so tests can check how a loader copes with both.
 */
using System.Numerics;
using System.Text;

namespace Velmora.Tests.Models;

/// <summary>Writes motion files byte by byte.</summary>
internal sealed class MotionWriter
{
    /// <summary>
    /// Names are stored in code page 932, which .NET offers only through this provider; asking it
    /// directly saves registering it.
    /// </summary>
    private static readonly Encoding Japanese = CodePagesEncodingProvider.Instance.GetEncoding(932)!;

    public List<(string Bone, uint Frame, Vector3 Position, Quaternion Rotation)> Bones { get; } = [];

    public List<(string Morph, uint Frame, float Weight)> Morphs { get; } = [];

    /// <summary>Frames whose further content nobody reads.</summary>
    public int Shadows { get; init; }

    public List<(uint Frame, string Chain, bool IsOn)> Switches { get; } = [];

    /// <summary>The bends of the ways to all frames: for each channel x1, then all y1, x2 and y2. Straight unless said otherwise.</summary>
    public byte[] Bends { get; init; } = new byte[64];

    public byte[] ToBytes()
    {
        var bytes = new MemoryStream();
        var file = new BinaryWriter(bytes);
        file.Write(Text("Vocaloid Motion Data 0002", 30));
        file.Write(Text("", 20));
        file.Write(Bones.Count);
        foreach ((string bone, uint frame, Vector3 position, Quaternion rotation) in Bones)
        {
            file.Write(Text(bone, 15));
            file.Write(frame);
            foreach (float number in (float[])[position.X, position.Y, position.Z, rotation.X, rotation.Y, rotation.Z, rotation.W])
                file.Write(number);

            // The bends close a record of 15 + 4 + 28 + 64 = 111 bytes, so they have to be 64
            // bytes long.
            file.Write(Bends);
        }

        file.Write(Morphs.Count);
        foreach ((string morph, uint frame, float weight) in Morphs)
        {
            file.Write(Text(morph, 15));
            file.Write(frame);
            file.Write(weight);
        }

        // Empty counts for cameras and lights, which stand before the shadows.
        file.Write(0);
        file.Write(0);
        file.Write(Shadows);
        // Nine bytes for each shadow. They aren't zero, so a loader that failed to skip them would
        // not find an innocent empty count.
        file.Write(Enumerable.Repeat((byte)7, 9 * Shadows).ToArray());
        file.Write(Switches.Count);
        foreach ((uint frame, string chain, bool isOn) in Switches)
        {
            file.Write(frame);
            // Each switch becomes a record of its own that names one chain, so two switches for
            // one frame give two records.
            file.Write((byte)1);
            file.Write(1);
            file.Write(Text(chain, 20));
            file.Write(isOn);
        }

        return bytes.ToArray();
    }

    /// <summary>
    /// Pads with zeros up to the width. A text that takes more bytes than that makes CopyTo throw;
    /// Japanese letters mostly take two bytes each.
    /// </summary>
    private static byte[] Text(string text, int length)
    {
        byte[] field = new byte[length];
        Japanese.GetBytes(text).CopyTo(field, 0);
        return field;
    }
}
