/*
 * Reads textures and sprites, with one notes file giving scale, pivot and border for the sprites.
 * The first sprite has the notes parsed; they then stay in a static field until GameLoop.Resetting
 * clears it, so an edit to them shows only after that. Pixels come through Resources, by the same
 * path that finds the entry in the notes.
 */
using System.Xml.Linq;
using Velmora.Engine.Drawing;
using Velmora.Engine.Templates;
using Velmora.Engine.Templates.Plans;

namespace Velmora.Engine.Content;

/// <summary>
/// Reads built-in pictures. <c>Pictures/Pictures.xml</c> says how many of their pixels make a unit, and which edges keep
/// their size when a picture is stretched.
/// </summary>
internal static class Pictures
{
    public const string Folder = "Pictures";

    private static XElement? notes;

    static Pictures() => GameLoop.Resetting += () => notes = null;

    public static Texture ReadTexture(string file) =>
        Texture.FromFile(Path.GetFileNameWithoutExtension(file), File.ReadAllBytes(file))
            ?? throw new InvalidDataException($"{ContentFiles.NameForMessages(file)} is damaged or no picture.");

    public static Sprite ReadSprite(string file)
    {
        string path = Path.ChangeExtension(ContentFiles.NameForMessages(file), null);
        XElement all = notes ??= ReadNotes();
        // Names in the notes start below the folder and have no ending: the entry UI/Frame fits
        // Pictures/UI/Frame.png. Case counts. A picture without an entry gets the values of the
        // root element.
        XElement? own = all.Elements().FirstOrDefault(picture => $"{Folder}/{picture.Attribute("name")?.Value}" == path);
        float[] border = Read("border", 0);
        float[] pivot = Read("pivot", 0.5f);
        return new Sprite(Resources.Load<Texture>(path)!)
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

    private static XElement ReadNotes()
    {
        string file = Path.Combine(Resources.Folder, Folder, "Pictures.xml");
        // The empty element lets each lookup fall through to its default, and is kept like real
        // notes, so the file is not sought again for each sprite.
        return File.Exists(file) ? TemplateFile.Read(file) : new XElement("Pictures");
    }
}
