using Velmora.Core.Util.Files;

namespace Velmora.Stage.Armatures;

/// <summary>The parts of a figure as their file lists them, with the names that it uses.</summary>
internal sealed record AtlasFile(string imagePath = "", float width = 0, float height = 0, List<AtlasFile.PartEntry>? SubTexture = null)
{
    /// <summary>The picture on which they lie, which ends in ".png" whatever the file says.</summary>
    public string Picture => Path.ChangeExtension(imagePath, ".png");

    /// <summary>None, and a line in the log, when the file is missing or damaged.</summary>
    public static AtlasFile? Read(string path, string? text) => JsonHelper.FromJsonFile<AtlasFile>(path, text);

    internal sealed record PartEntry(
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
