using System.Numerics;
using Velmora.Core.Util.Files;
using Velmora.Engine.Drawing;

namespace Velmora.Stage.Armatures;

/// <summary>The picture on which all parts of a figure lie, and where each of them is.</summary>
internal sealed class ArmatureAtlas
{
    private readonly Dictionary<string, Part> parts = new(StringComparer.Ordinal);

    private ArmatureAtlas(AtlasFile file, Texture texture)
    {
        Texture = texture;
        var size = new Vector2(file.width < 2 ? texture.Width : file.width, file.height < 2 ? texture.Height : file.height);
        foreach (PartEntry entry in file.SubTexture ?? [])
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

    /// <summary>
    /// Reads an atlas file and the picture that it names, which ends in ".png" whatever the file says. None, and a line in the log,
    /// when one of them is missing or damaged.
    /// </summary>
    public static ArmatureAtlas? Read(string path, string? text, Func<string, Texture?> load) =>
        JsonHelper.FromJsonFile<AtlasFile>(path, text) is { } file && load(Path.ChangeExtension(file.imagePath, ".png")) is { } texture
            ? new ArmatureAtlas(file, texture)
            : null;

    /// <summary>A part's place on the atlas, and in the frame that it was drawn in, whose empty edges may have been cut off.</summary>
    public sealed record Part(Rect Uv, Rect Area, Vector2 Frame);

    private sealed record AtlasFile(string imagePath = "", float width = 0, float height = 0, List<PartEntry>? SubTexture = null);

    private sealed record PartEntry(
        string name = "",
        float x = 0,
        float y = 0,
        float width = 0,
        float height = 0,
        float frameX = 0,
        float frameY = 0,
        float? frameWidth = null,
        float? frameHeight = null);
}
