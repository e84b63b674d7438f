/*
 * Turns a PMX model of version 2.0 into a PmxFile in one pass that only goes forward. Read takes
 * the header first, because the count and the index widths it leaves in fields decide how long
 * later records are; the sections follow in the order of the file. Sections that the model has no
 * use for are still walked through, since a section begins where the one before it ends. Read gets
 * its bytes through one ModelReader, which throws when a read reaches past the end. An instance is
 * good for one Read, as the position can't be set back.
 */
using System.Globalization;
using System.Numerics;

namespace Velmora.Models.Files;

/// <summary>The file is sound as far as it was read, but of a kind that the game doesn't know.</summary>
internal sealed class UnsupportedModelException(string message) : Exception(message);

/// <summary>Reads a model file of version 2.0 from its first byte to its last.</summary>
internal ref struct PmxReader(ReadOnlySpan<byte> bytes)
{
    /// <summary>
    /// Must not become readonly: ModelReader is a struct that moves itself on, and calls on a
    /// readonly field would move a copy, so each read would begin at the first byte again.
    /// </summary>
    private ModelReader file = new(bytes);
    private int extraUvCount;
    /// <summary>
    /// Bytes per vertex index. Like the other widths it is 0 until ReadHeader has run, and a wrong
    /// one shifts whatever is read after it.
    /// </summary>
    private int vertexWidth;
    private int textureWidth;
    private int materialWidth;
    private int boneWidth;
    private int morphWidth;
    private int bodyWidth;

    /// <summary>
    /// Compares three letters, so input shorter than that gives false. Read doesn't repeat the
    /// test; it steps over the first four bytes.
    /// </summary>
    public static bool IsPmx(ReadOnlySpan<byte> bytes) => bytes.StartsWith("PMX"u8);

    /// <exception cref="UnsupportedModelException">The file is of a kind that the game doesn't know.</exception>
    /// <exception cref="IOException">The file ends too early.</exception>
    /// <exception cref="InvalidDataException">A count can't be true.</exception>
    public PmxFile Read()
    {
        string name = ReadHeader();
        PmxVertex[] vertices = ReadVertices();
        // Initialisers run from top to bottom, so their order here is that of the sections in the
        // file and must stay. The vertices come before them because ReadFaces checks against their
        // number.
        var model = new PmxFile
        {
            Name = name,
            Vertices = vertices,
            Faces = ReadFaces(vertices.Length),
            Textures = ReadTextures(),
            Materials = ReadMaterials(),
            Bones = ReadBones(),
            Morphs = ReadMorphs(),
        };
        // Nothing from here on reaches the model, but a file that is cut off within the records
        // walked through here still fails.
        SkipDisplayFrames();
        SkipBodies();
        SkipJoints();
        return model;
    }

    private string ReadHeader()
    {
        // One byte for the text encoding, one for the extra coordinates and six for the widths.
        const int SettingCount = 8;
        const int Utf16 = 0;

        file.Skip(4);
        float version = file.ReadFloat();
        // A float holds 2 exactly, so a plain comparison is enough; version 2.1 is refused.
        if (version != 2)
            throw new UnsupportedModelException($"Unsupported PMX version: {version.ToString("G7", CultureInfo.InvariantCulture)}");

        if (file.ReadByte() != SettingCount)
            throw new UnsupportedModelException("Unsupported PMX: unsuppoerted header");

        // ReadText decodes UTF-16 and nothing else.
        if (file.ReadByte() != Utf16)
            throw new UnsupportedModelException("Unsupported PMX: unsupported text encoding");

        extraUvCount = file.ReadByte();
        vertexWidth = file.ReadByte();
        textureWidth = file.ReadByte();
        materialWidth = file.ReadByte();
        boneWidth = file.ReadByte();
        morphWidth = file.ReadByte();
        bodyWidth = file.ReadByte();

        string name = file.ReadText();
        SkipTexts(3);
        return name;
    }

    private PmxVertex[] ReadVertices()
    {
        // 32 bytes of position, normal and coordinates, 1 for the kind of skin and 4 for the edge;
        // bone indices come on top.
        const int SmallestVertex = 37;
        int count = file.ReadCount(SmallestVertex);
        if (count == 0)
            throw new UnsupportedModelException("Unsupported PMX: no verts found");

        var vertices = new PmxVertex[count];
        foreach (ref PmxVertex vertex in vertices.AsSpan())
        {
            vertex.Position = file.ReadVector3();
            vertex.Normal = file.ReadVector3();
            // Turns v upside down: 0.25 in the file becomes 0.75. Arguments are evaluated from
            // left to right, so u is read first.
            vertex.Uv = new Vector2(file.ReadFloat(), 1 - file.ReadFloat());
            // Each extra set is four floats, so two sets skip 32 bytes.
            file.Skip(16 * extraUvCount);
            ReadSkin(ref vertex);
            vertex.EdgeScale = file.ReadFloat();
        }

        return vertices;
    }

    /// <summary>
    /// Fills the bones and weights of one vertex. Kind 0 names one bone, kind 2 four, kinds 1 and 3
    /// two; slots beyond that keep the zeros of the new array.
    /// </summary>
    private void ReadSkin(ref PmxVertex vertex)
    {
        const int RoundJointSize = 36;
        byte kind = file.ReadByte();
        if (kind > 3)
            throw new UnsupportedModelException("pmx load error: invalid skining\n");

        int count = kind switch { 0 => 1, 2 => 4, _ => 2 };
        for (int i = 0; i < count; i++)
            vertex.Bones[i] = file.ReadIndex(boneWidth);

        if (kind == 0)
        {
            vertex.Weights = Vector4.UnitX;
        }
        else if (kind == 2)
        {
            vertex.Weights = file.ReadVector4();
        }
        else
        {
            // The file stores the first bone's share alone: 0.7 gives the weights 0.7, 0.3, 0 and
            // 0.
            float weight = file.ReadFloat();
            vertex.Weights = new Vector4(weight, 1 - weight, 0, 0);
            // Kind 3 has three more vectors, 36 bytes, which are dropped; its vertices then bend
            // like those of kind 1.
            file.Skip(kind == 3 ? RoundJointSize : 0);
        }
    }

    private int[] ReadFaces(int vertexCount)
    {
        // The width isn't checked yet, so the bound assumes the least, one byte per corner.
        int count = file.ReadCount(1);
        if (vertexWidth is not (1 or 2 or 4))
            throw new UnsupportedModelException("pmx load error: invalid index size");

        var faces = new int[count];
        foreach (ref int vertex in faces.AsSpan())
        {
            vertex = file.ReadVertexIndex(vertexWidth);
            // The cast makes a negative number huge, so one comparison refuses both -1 and numbers
            // past the end.
            if ((uint)vertex >= vertexCount)
                throw new InvalidDataException($"A triangle asks for vertex {vertex} of {vertexCount}.");
        }

        return faces;
    }

    private string[] ReadTextures()
    {
        // Even an empty text takes the 4 bytes of its length. Materials refer to textures by their
        // place here, so empty ones keep theirs.
        var textures = new string[file.ReadCount(4)];
        foreach (ref string texture in textures.AsSpan())
            texture = file.ReadText().Replace('\\', '/');

        return textures;
    }

    private PmxMaterial[] ReadMaterials()
    {
        // The fields of fixed size, with empty texts and without the two texture indices and the
        // toon.
        const int SmallestMaterial = 83;
        var materials = new PmxMaterial[file.ReadCount(SmallestMaterial)];
        foreach (ref PmxMaterial material in materials.AsSpan())
        {
            string name = file.ReadText();
            file.SkipText();
            Vector4 diffuse = file.ReadVector4();
            Vector4 specular = file.ReadVector4();
            Vector3 ambient = file.ReadVector3();
            bool showsBothSides = (file.ReadByte() & 1) != 0;
            file.Skip(5 * sizeof(float));
            int texture = file.ReadIndex(textureWidth);
            int sphereTexture = file.ReadIndex(textureWidth);
            int sphereMode = file.ReadByte();
            bool hasSharedToon = file.ReadByte() != 0;
            // The flag before it decides the size as well: a shared toon is one signed byte, an
            // own one an index as wide as those of textures.
            int toon = hasSharedToon ? (sbyte)file.ReadByte() : file.ReadIndex(textureWidth);
            file.SkipText();
            // The number of corners ends the record, so it is read in the initialiser, after all
            // the fields above.
            material = new PmxMaterial
            {
                Name = name,
                Diffuse = diffuse,
                Specular = specular,
                Ambient = ambient,
                ShowsBothSides = showsBothSides,
                Texture = texture,
                SphereTexture = sphereTexture,
                SphereMode = sphereMode,
                HasSharedToon = hasSharedToon,
                Toon = toon,
                FaceVertexCount = file.ReadInt32(),
            };
        }

        return materials;
    }

    private PmxBone[] ReadBones()
    {
        // Two empty texts, the position, the 4 skipped bytes and the flags; the parent's index and
        // the tail come on top.
        const int SmallestBone = 26;
        var bones = new PmxBone[file.ReadCount(SmallestBone)];
        for (int i = 0; i < bones.Length; i++)
            bones[i] = ReadBone(i);

        return bones;
    }

    /// <summary>
    /// The flags tell which optional fields follow. An absent one takes no bytes, so each branch
    /// must read or skip exactly its own, in this order, even where the value is dropped.
    /// </summary>
    private PmxBone ReadBone(int number)
    {
        string name = file.ReadText();
        file.SkipText();
        Vector3 position = file.ReadVector3();
        int parent = file.ReadIndex(boneWidth);
        file.Skip(4);
        var flags = (BoneFlags)file.ReadUInt16();

        if (flags.HasFlag(BoneFlags.HasTailBone))
            file.ReadIndex(boneWidth);
        else
            file.ReadVector3();

        InheritRecord? inherit = null;
        // Either flag brings the same parent and weight, stored once. The bone's own number is
        // passed in, not read.
        if ((flags & (BoneFlags.InheritsRotation | BoneFlags.InheritsPosition)) != 0)
        {
            inherit = new InheritRecord(
                file.ReadIndex(boneWidth),
                number,
                file.ReadFloat(),
                flags.HasFlag(BoneFlags.InheritsPosition),
                flags.HasFlag(BoneFlags.InheritsRotation));
        }

        if (flags.HasFlag(BoneFlags.HasFixedAxis))
            file.ReadVector3();

        if (flags.HasFlag(BoneFlags.HasOwnAxes))
            file.Skip(6 * sizeof(float));

        if (flags.HasFlag(BoneFlags.HasOuterParent))
            file.Skip(4);

        // An inherit record without a parent is dropped only now, when its bytes are already
        // consumed. ReadIk runs last because its data ends the record.
        return new PmxBone
        {
            Name = name,
            Position = position,
            Parent = parent,
            Inherit = inherit is { Parent: >= 0 } ? inherit : null,
            Ik = flags.HasFlag(BoneFlags.IsReachedFor) ? ReadIk(number) : null,
        };
    }

    private IkRecord ReadIk(int bone)
    {
        int target = file.ReadIndex(boneWidth);
        int loopCount = file.ReadInt32();
        float limitAngle = file.ReadFloat();
        var links = new IkLinkRecord[file.ReadCount(2)];
        foreach (ref IkLinkRecord link in links.AsSpan())
        {
            int linkBone = file.ReadIndex(boneWidth);
            bool hasLimit = file.ReadByte() != 0;
            // The two limits exist in the file only behind a set flag, the lower one first.
            link = new IkLinkRecord(linkBone, hasLimit, hasLimit ? file.ReadVector3() : default, hasLimit ? file.ReadVector3() : default);
        }

        return new IkRecord(bone, target, loopCount, limitAngle, links);
    }

    private PmxMorph[] ReadMorphs()
    {
        // Two empty texts, the panel, the kind and the count of entries.
        const int SmallestMorph = 14;
        var morphs = new PmxMorph[file.ReadCount(SmallestMorph)];
        foreach (ref PmxMorph morph in morphs.AsSpan())
            morph = ReadMorph();

        return morphs;
    }

    private PmxMorph ReadMorph()
    {
        string name = file.ReadText();
        file.SkipText();
        file.Skip(1);
        byte kind = file.ReadByte();
        // The size of an entry depends on the kind, so an unknown one can't be stepped over.
        if (kind > (byte)MorphKind.Material)
            throw new UnsupportedModelException($"Unsupported morph type: {kind}");

        // Bytes per entry: an index and what it changes. With 2-byte vertex indices, an entry of a
        // vertex morph takes 2 + 12 = 14.
        int size = (MorphKind)kind switch
        {
            MorphKind.Group => morphWidth + 4,
            MorphKind.Vertex => vertexWidth + 12,
            MorphKind.Bone => boneWidth + 28,
            MorphKind.Material => materialWidth + 113,
            _ => vertexWidth + 16,
        };
        int count = file.ReadCount(size);
        if ((MorphKind)kind is not MorphKind.Vertex)
        {
            // The product can't overflow, since ReadCount has just found it no larger than the
            // bytes left. The morph stays in the list without entries, so its name and place
            // survive.
            file.Skip(size * count);
            return new PmxMorph(name, (MorphKind)kind, [], []);
        }

        var vertices = new int[count];
        var offsets = new Vector3[count];
        for (int i = 0; i < count; i++)
            (vertices[i], offsets[i]) = (file.ReadVertexIndex(vertexWidth), file.ReadVector3());

        return new PmxMorph(name, MorphKind.Vertex, vertices, offsets);
    }

    private void SkipDisplayFrames()
    {
        const int SmallestFrame = 13;
        for (int left = file.ReadCount(SmallestFrame); left > 0; left--)
        {
            SkipTexts(2);
            file.Skip(1);
            // A leading byte of 0 marks a bone, any other a morph, and their indices may differ in
            // width.
            for (int elements = file.ReadCount(1); elements > 0; elements--)
                file.Skip(file.ReadByte() == 0 ? boneWidth : morphWidth);
        }
    }

    /// <summary>The game has no physics that could use them.</summary>
    private void SkipBodies()
    {
        const int BodySize = 61;
        // The 8 are the lengths of the two texts.
        for (int left = file.ReadCount(BodySize + 8); left > 0; left--)
        {
            SkipTexts(2);
            file.Skip(boneWidth + BodySize);
        }
    }

    private void SkipJoints()
    {
        const int VectorsOfSpring = 8;
        // Two text lengths and the kind, the part that joints of every kind are read with.
        for (int left = file.ReadCount(9); left > 0; left--)
        {
            SkipTexts(2);

            // Behind a joint of another kind nobody knows where the next one begins.
            if (file.ReadByte() != 0)
                return;

            // Two body indices and eight vectors: 98 bytes when an index takes one.
            file.Skip((2 * bodyWidth) + (VectorsOfSpring * 3 * sizeof(float)));
        }
    }

    private void SkipTexts(int count)
    {
        for (int i = 0; i < count; i++)
            file.SkipText();
    }

    /// <summary>
    /// The bits that ReadBone acts on; others may be set in a file and are ignored.
    /// </summary>
    [Flags]
    private enum BoneFlags
    {
        HasTailBone = 0x0001,
        IsReachedFor = 0x0020,
        InheritsRotation = 0x0100,
        InheritsPosition = 0x0200,
        HasFixedAxis = 0x0400,
        HasOwnAxes = 0x0800,
        HasOuterParent = 0x2000,
    }
}
