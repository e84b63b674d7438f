using System.Numerics;

namespace Velmora.Engine.Drawing;

/// <summary>How triangles are coloured: a shader with its named values and textures.</summary>
public sealed class Material
{
    private readonly Dictionary<string, Vector4> values = [];
    private readonly Dictionary<string, Texture> textures = [];

    public Material(string shader) => Shader = shader;

    /// <summary>The name of a shader below <c>content/Shaders</c>.</summary>
    public string Shader { get; }

    public Color Color { get; set; } = Color.White;

    public IReadOnlyDictionary<string, Vector4> Values => values;

    public IReadOnlyDictionary<string, Texture> Textures => textures;

    public void Set(string name, float value) => values[name] = new Vector4(value);

    public void Set(string name, Vector4 value) => values[name] = value;

    public void Set(string name, Texture texture) => textures[name] = texture;

    public Material Copy()
    {
        var copy = new Material(Shader) { Color = Color };
        foreach ((string name, Vector4 value) in values)
            copy.values.Add(name, value);
        foreach ((string name, Texture texture) in textures)
            copy.textures.Add(name, texture);
        return copy;
    }
}
