using System.Numerics;
using Velmora.Engine.Drawing.Solids;

namespace Velmora.Engine.Drawing;

/// <summary>How a colour meets what was drawn before.</summary>
public enum Blend
{
    Over,

    /// <summary>Brightens what is below, as light does.</summary>
    Add,
}

/// <summary>How triangles are coloured: a shader with its named values and textures.</summary>
public sealed class Material
{
    /// <summary>The value that, at 0, lets both sides of a solid's triangles be seen.</summary>
    public const string CullName = "_Cull";

    private readonly Dictionary<string, Vector4> values = [];
    private readonly Dictionary<string, Texture?> textures = [];
    private readonly Dictionary<string, ValueTable> tables = [];

    public Material(string shader) => Shader = shader;

    /// <summary>Shows a texture as it is; shared by all that say nothing else.</summary>
    public static Material Sprite { get; private set; } = new("Sprite");

    public string Name { get; init; } = "";

    /// <summary>The name of a shader in <c>content/Shaders</c>.</summary>
    public string Shader { get; }

    /// <summary>Multiplies the colour of whatever is drawn with the material.</summary>
    public Color Color { get; set; } = Color.White;

    public Blend Blend
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            Revision = Drawing.Revision.Next();
        }
    }

    public IReadOnlyDictionary<string, Vector4> Values => values;

    public IReadOnlyDictionary<string, Texture?> Textures => textures;

    public IReadOnlyDictionary<string, ValueTable> Tables => tables;

    /// <summary>Changes with all but <see cref="Color"/>, which lies in the triangles.</summary>
    internal long Revision { get; private set; } = Drawing.Revision.Next();

    /// <summary>True when nothing but the shader and the colour tells the material from others.</summary>
    internal bool IsPlain => values.Count == 0 && textures.Count == 0 && tables.Count == 0;

    public void Set(string name, float value) => Set(name, new Vector4(value));

    public void Set(string name, Vector4 value) => Set(values, name, value);

    /// <summary>Without a texture the shader sees plain white.</summary>
    public void Set(string name, Texture? texture) => Set(textures, name, texture);

    public void Set(string name, ValueTable table) => Set(tables, name, table);

    public Material Copy()
    {
        var copy = new Material(Shader) { Name = Name, Color = Color, Blend = Blend };
        foreach ((string name, Vector4 value) in values)
            copy.values.Add(name, value);
        foreach ((string name, Texture? texture) in textures)
            copy.textures.Add(name, texture);
        foreach ((string name, ValueTable table) in tables)
            copy.tables.Add(name, table);
        return copy;
    }

    internal static void Reset() => Sprite = new Material("Sprite");

    private void Set<T>(Dictionary<string, T> place, string name, T value)
    {
        if (place.TryGetValue(name, out T? known) && EqualityComparer<T>.Default.Equals(known, value))
            return;

        place[name] = value;
        Revision = Drawing.Revision.Next();
    }
}
