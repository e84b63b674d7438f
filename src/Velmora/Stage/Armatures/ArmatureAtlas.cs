using System.Numerics;
using Velmora.Engine.Drawing;

namespace Velmora.Stage.Armatures;

/// <summary>The picture on which all parts of a figure lie, and where each of them is.</summary>
internal sealed class ArmatureAtlas
{
    private readonly Dictionary<string, Part> parts = new(StringComparer.Ordinal);

    public ArmatureAtlas(AtlasFile file, Texture texture)
    {
        Texture = texture;
        var size = new Vector2(file.width < 2 ? texture.Width : file.width, file.height < 2 ? texture.Height : file.height);
        foreach (AtlasFile.PartEntry entry in file.SubTexture ?? [])
        {
            var part = new Vector2(entry.width, entry.height);
            var frame = new Vector2(entry.frameWidth ?? entry.width, entry.frameHeight ?? entry.height);

            // Files count from the top, textures from the bottom.
            parts[entry.name] = new Part(
                new Rect(new Vector2(entry.x, size.Y - entry.y - entry.height) / size, part / size),
                new Rect(new Vector2(-entry.frameX, frame.Y + entry.frameY - entry.height), part),
                frame);
        }
    }

    public Texture Texture { get; }

    public Part? Find(string name) => parts.GetValueOrDefault(name);

    /// <summary>A part's place on the atlas, and in the frame that it was drawn in, whose empty edges may have been cut off.</summary>
    public sealed record Part(Rect Uv, Rect Area, Vector2 Frame);
}
