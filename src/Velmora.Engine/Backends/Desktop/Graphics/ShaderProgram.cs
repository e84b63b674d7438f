using System.Text;
using System.Text.RegularExpressions;
using Raylib_cs;

namespace Velmora.Engine.Backends.Desktop.Graphics;

/// <summary>A shader on the graphics card, with the values and textures that its text declares.</summary>
internal sealed unsafe partial class ShaderProgram
{
    private static readonly string[] Kinds = ["float", "vec2", "vec3", "vec4"];

    private ShaderProgram(uint id, string text)
    {
        Id = id;
        foreach (Match match in Uniform().Matches(text))
        {
            string name = match.Groups["name"].Value;
            int location = Locate(name);
            if (location < 0)
                continue;

            if (match.Groups["kind"].Value == "sampler2D")
                AddTexture(name, location);
            else
                Values.Add((name, location, Array.IndexOf(Kinds, match.Groups["kind"].Value)));
        }
    }

    public uint Id { get; }

    /// <summary>Named numbers; the kind counts from a single number to four.</summary>
    public List<(string Name, int Location, int Kind)> Values { get; } = [];

    /// <summary>The names of the textures, each at the number of its slot.</summary>
    public List<string> Textures { get; } = [];

    /// <summary>None when the text has mistakes; the graphics driver's words on them are in the log.</summary>
    public static ShaderProgram? Compile(string vertex, string fragment)
    {
        const int VertexStage = 0x8B31;
        const int FragmentStage = 0x8B30;
        uint vertexId = CompileStage(vertex, VertexStage);
        uint fragmentId = CompileStage(fragment, FragmentStage);
        uint id = vertexId != 0 && fragmentId != 0 ? Rlgl.LoadShaderProgram(vertexId, fragmentId) : 0;
        return id == 0 ? null : new ShaderProgram(id, vertex + fragment);
    }

    [GeneratedRegex(@"^\s*uniform\s+(?<kind>float|vec[234]|sampler2D)\s+(?<name>\w+)\s*;", RegexOptions.Multiline)]
    private static partial Regex Uniform();

    private static uint CompileStage(string text, int stage)
    {
        fixed (byte* start = Encoding.UTF8.GetBytes(text + '\0'))
            return Rlgl.CompileShader((sbyte*)start, stage);
    }

    private void AddTexture(string name, int location)
    {
        const int Number = 4;
        int slot = Textures.Count;
        Textures.Add(name);
        Rlgl.EnableShader(Id);
        Rlgl.SetUniform(location, &slot, Number, 1);
    }

    /// <summary>Where the shader takes a value; -1 when it doesn't.</summary>
    public int Locate(string name)
    {
        fixed (byte* start = Encoding.UTF8.GetBytes(name + '\0'))
            return Rlgl.GetLocationUniform(Id, (sbyte*)start);
    }
}
