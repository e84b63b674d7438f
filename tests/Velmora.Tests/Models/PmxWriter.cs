/*
 * Turns lists of vertices, faces, textures, materials, bones and morphs into the bytes of a model
 * file. ToBytes writes the header and then each section behind its count, and the private Write
 * overloads and WriteIndex lay out the single records. The order of the writes is the format
 * itself, since nothing in the file marks where a field starts. Little is checked on the way, so
 * tests can describe files that a loader must refuse.
 */
using System.Numerics;

namespace Velmora.Tests.Models;

/// <summary>Writes model files byte by byte: what a test doesn't say is the simplest there can be.</summary>
internal sealed class PmxWriter
{
    public float Version { get; init; } = 2;

    /// <summary>
    /// Only the byte in the header: texts are written as UTF-16 whatever it says, which 0 stands
    /// for.
    /// </summary>
    public byte Encoding { get; init; }

    public string Name { get; init; } = "figure";

    /// <summary>How many bytes a number of a vertex or of any other record takes.</summary>
    public byte IndexWidth { get; init; } = 1;

    public List<Corner> Vertices { get; } = [];

    public List<int> Faces { get; } = [];

    public List<string> Textures { get; } = [];

    public List<Skin> Materials { get; } = [];

    public List<Bone> Bones { get; } = [];

    public List<Morph> Morphs { get; } = [];

    /// <summary>
    /// The kind decides how many bones and weights a reader expects: one bone and no weight for 0,
    /// two bones and one weight for 1 and 3. The lists are written as given, without their lengths,
    /// so they have to fit the kind.
    /// </summary>
    public sealed record Corner(Vector3 Position, byte Kind, int[] Bones, params float[] Weights)
    {
        public Vector3 Normal { get; init; } = -Vector3.UnitZ;

        /// <summary>As files have it, from the top-left; the place by itself serves where nobody looks.</summary>
        public Vector2 Uv { get; init; } = new(Position.X, Position.Y);
    }

    /// <summary>
    /// Materials share out the face list in order, each taking the next FaceVertexCount numbers,
    /// three to a triangle.
    /// </summary>
    public sealed record Skin(string Name, Vector4 Diffuse, int FaceVertexCount)
    {
        /// <summary>
        /// Here and for Sphere, -1 means no texture.
        /// </summary>
        public int Texture { get; init; } = -1;

        /// <summary>The colour, and the power in the last number.</summary>
        public Vector4 Specular { get; init; }

        public int Sphere { get; init; } = -1;

        public byte SphereMode { get; init; }

        /// <summary>One of the textures; without it the first of those that all models share.</summary>
        public int? Toon { get; init; }

        public byte Flags { get; init; }
    }

    public sealed record Bone(string Name, Vector3 Position, int Parent = -1)
    {
        public Reach? Ik { get; init; }

        /// <summary>
        /// Translate or Rotate has to be set, as only their flags tell a reader that this block
        /// follows.
        /// </summary>
        public (int Parent, float Weight, bool Translate, bool Rotate)? Inherit { get; init; }
    }

    /// <summary>
    /// Links are bone numbers, like the target, and are written in the order given.
    /// </summary>
    public sealed record Reach(int Target, int LoopCount, float LimitAngle, params int[] Links);

    public sealed record Morph(string Name, byte Kind, params (int Vertex, Vector3 Offset)[] Offsets);

    public byte[] ToBytes()
    {
        var bytes = new MemoryStream();
        var file = new BinaryWriter(bytes);
        file.Write("PMX "u8);
        file.Write(Version);
        // Eight settings follow: the encoding, no extra texture coordinates, and six index widths.
        // All six are the same, so WriteIndex needs no kind of index.
        file.Write([8, Encoding, 0, IndexWidth, IndexWidth, IndexWidth, IndexWidth, IndexWidth, IndexWidth]);
        // The name is followed by three empty texts, each of which still takes the four bytes of
        // its length.
        Write(file, Name, "", "", "");

        file.Write(Vertices.Count);
        Vertices.ForEach(vertex => Write(file, vertex));
        file.Write(Faces.Count);
        Faces.ForEach(vertex => WriteIndex(file, vertex));
        file.Write(Textures.Count);
        Textures.ForEach(texture => Write(file, texture));
        file.Write(Materials.Count);
        Materials.ForEach(material => Write(file, material));
        file.Write(Bones.Count);
        Bones.ForEach(bone => Write(file, bone));
        file.Write(Morphs.Count);
        Morphs.ForEach(morph => Write(file, morph));

        // No frames for an editor, no bodies, no joints.
        file.Write(new byte[12]);
        return bytes.ToArray();
    }

    private void Write(BinaryWriter file, Corner vertex)
    {
        Write(file, vertex.Position, vertex.Normal);
        file.Write(vertex.Uv.X);
        file.Write(vertex.Uv.Y);
        file.Write(vertex.Kind);
        Array.ForEach(vertex.Bones, bone => WriteIndex(file, bone));
        Array.ForEach(vertex.Weights, file.Write);
        // Kind 3 has three further vectors of 12 bytes behind its weight; without them all that
        // follows would be read out of place.
        if (vertex.Kind == 3)
            file.Write(new byte[36]);

        file.Write(1f);
    }

    private void Write(BinaryWriter file, Skin material)
    {
        Write(file, material.Name, "");
        foreach (Vector4 color in (Vector4[])[material.Diffuse, material.Specular])
        {
            for (int i = 0; i < 4; i++)
                file.Write(color[i]);
        }

        Write(file, Vector3.Zero);
        file.Write(material.Flags);
        // Sixteen bytes for the colour of the edge and four for its size, all zero.
        file.Write(new byte[20]);
        WriteIndex(file, material.Texture);
        WriteIndex(file, material.Sphere);
        file.Write(material.SphereMode);
        // This flag tells how to read the next field: true means one byte with the number of a
        // shared toon, false an index into the textures, IndexWidth bytes wide.
        file.Write(material.Toon is null);
        if (material.Toon is { } toon)
            WriteIndex(file, toon);
        else
            file.Write((byte)0);

        Write(file, "");
        file.Write(material.FaceVertexCount);
    }

    private void Write(BinaryWriter file, Bone bone)
    {
        Write(file, bone.Name, "");
        Write(file, bone.Position);
        WriteIndex(file, bone.Parent);
        file.Write(0);

        // The flags announce which blocks follow: 0x20 the chain, 0x100 an inherited turn, 0x200
        // an inherited shift. Both inherited bits share one block.
        int flags = bone.Ik is null ? 0 : 0x20;
        if (bone.Inherit is { } source)
            flags |= (source.Rotate ? 0x100 : 0) | (source.Translate ? 0x200 : 0);

        file.Write((ushort)flags);
        // As the lowest flag is never set, the bone's end is given as an offset of 12 bytes and
        // not as the number of a bone.
        Write(file, Vector3.Zero);
        // The inherited block has to stand before the chain when a bone has both.
        if (bone.Inherit is { } inherit)
        {
            WriteIndex(file, inherit.Parent);
            file.Write(inherit.Weight);
        }

        if (bone.Ik is not { } ik)
            return;

        WriteIndex(file, ik.Target);
        file.Write(ik.LoopCount);
        file.Write(ik.LimitAngle);
        file.Write(ik.Links.Length);
        foreach (int link in ik.Links)
        {
            WriteIndex(file, link);
            // No limits for this link, so no vectors with its lowest and highest angles follow.
            file.Write(false);
        }
    }

    /// <summary>
    /// Offsets are laid out as those of vertex morphs, kind 1, whatever the kind says; other kinds
    /// fit only with an empty list.
    /// </summary>
    private void Write(BinaryWriter file, Morph morph)
    {
        Write(file, morph.Name, "");
        file.Write((byte)0);
        file.Write(morph.Kind);
        file.Write(morph.Offsets.Length);
        foreach ((int vertex, Vector3 offset) in morph.Offsets)
        {
            WriteIndex(file, vertex);
            Write(file, offset);
        }
    }

    /// <summary>
    /// Keeps the lowest bytes of the number, on a little-endian machine. With a width of 1, -1
    /// becomes 0xFF, and 300 would silently become 44.
    /// </summary>
    private void WriteIndex(BinaryWriter file, int index) => file.Write(BitConverter.GetBytes(index), 0, IndexWidth);

    private static void Write(BinaryWriter file, params string[] texts)
    {
        foreach (string text in texts)
        {
            // The length counts bytes, not letters: "figure" is written as 12 and then 12 bytes.
            file.Write(text.Length * 2);
            file.Write(System.Text.Encoding.Unicode.GetBytes(text));
        }
    }

    private static void Write(BinaryWriter file, params Vector3[] vectors)
    {
        foreach (Vector3 vector in vectors)
        {
            file.Write(vector.X);
            file.Write(vector.Y);
            file.Write(vector.Z);
        }
    }
}
