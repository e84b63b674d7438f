/*
 * Turns a picture file into a texture, or into a sprite whose scale, pivot and border come from
 * notes in the same folder. ReadSprite takes its texture from Resources by content path and parses
 * the notes at each call. A value is sought on the picture's own entry, then on the root element,
 * then in a default.
 */
using System.Xml.Linq;
using Velmora.Engine.Drawing;
using Velmora.Engine.Templates;
using Velmora.Engine.Templates.Plans;

namespace Velmora.Engine.Content;

/// <summary>
/// Reads pictures. A file <c>Pictures.xml</c> beside them says how many of their pixels make a unit, and which edges
/// keep their size when a picture is stretched.
/// </summary>
internal static class PictureFolder
{
    public static Texture ReadTexture(string file) =>
        Texture.FromFile(Path.GetFileNameWithoutExtension(file), File.ReadAllBytes(file))
            ?? throw new InvalidDataException($"{ContentFiles.NameForMessages(file)} is damaged or no picture.");

    public static Sprite ReadSprite(string file)
    {
        string path = Path.ChangeExtension(ContentFiles.NameForMessages(file), null);
        Texture texture = Resources.Load<Texture>(path)!;
        string notes = Path.Combine(Path.GetDirectoryName(file)!, "Pictures.xml");
        // Without notes the sprite keeps what its own class sets, not the defaults given to Read
        // below.
        if (!File.Exists(notes))
            return new Sprite(texture);

        XElement all = TemplateFile.Read(notes);
        XElement? own = all.Elements("Picture").FirstOrDefault(picture => picture.Attribute("name")?.Value == texture.Name);
        float[] border = Read("border", 0);
        float[] pivot = Read("pivot", 0.5f);
        // A single pivot number serves both axes, as first and last are then the same; a single
        // border number serves all four edges.
        return new Sprite(texture)
        {
            PixelsPerUnit = Read("pixelsPerUnit", 100)[0],
            Pivot = new(pivot[0], pivot[^1]),
            Border = border is [float left, float bottom, float right, float top]
                ? new Border(left, bottom, right, top)
                : new Border(border[0], border[0], border[0], border[0]),
        };

        float[] Read(string name, float usual)
        {
            XAttribute? attribute = own?.Attribute(name) ?? all.Attribute(name);
            return attribute is null ? [usual] : Numbers.Read(attribute.Value, attribute, 1, 2, 4);
        }
    }
}
