using Velmora.Engine.Platform;

namespace Velmora.Engine.Backends.Desktop.Graphics;

/// <summary>The shaders of <c>content/Shaders</c>, compiled when first used.</summary>
internal sealed class ShaderLibrary
{
    private const string Fallback = "Sprite";

    private readonly Dictionary<(string Name, bool IsMasked), ShaderProgram> programs = [];
    private readonly Dictionary<string, ShaderProgram?> solids = [];
    private readonly string vertex = Read("Common.vert");
    private readonly string common = Read("Common.frag");

    /// <summary>A shader that is missing or has mistakes is logged once, and plain pictures take its place.</summary>
    public ShaderProgram Get(string name, bool isMasked)
    {
        if (programs.TryGetValue((name, isMasked), out ShaderProgram? program))
            return program;

        program = Load(name, isMasked)
            ?? (name == Fallback ? throw new InvalidOperationException("The graphics driver takes no shader; see the log.") : Get(Fallback, isMasked));
        programs.Add((name, isMasked), program);
        return program;
    }

    /// <summary>A shader for solids, which also says where their corners are. None when it is missing or has mistakes, which is logged once.</summary>
    public ShaderProgram? GetSolid(string name)
    {
        if (solids.TryGetValue(name, out ShaderProgram? program))
            return program;

        if (File.Exists(PathOf($"{name}.vert")) && File.Exists(PathOf($"{name}.frag")))
            program = ShaderProgram.Compile(Read($"{name}.vert"), Read($"{name}.frag"));

        if (program is null)
            Log.Error($"The shader {PathOf(name)} for solids is missing or does not compile.");

        solids.Add(name, program);
        return program;
    }

    private static string PathOf(string file) => Path.Combine(Resources.Folder, "Shaders", file);

    private static string Read(string file) => File.ReadAllText(PathOf(file));

    private ShaderProgram? Load(string name, bool isMasked)
    {
        string file = $"{name}.frag";
        if (!File.Exists(PathOf(file)))
        {
            Log.Error($"There is no shader {PathOf(file)}.");
            return null;
        }

        string start = isMasked ? "#version 330\n#define MASKED\n" : "#version 330\n";

        // The driver counts lines anew, so that its messages fit the file.
        ShaderProgram? program = ShaderProgram.Compile(vertex, $"{start}#line 1\n{common}\n#line 1\n{Read(file)}");
        if (program is null)
            Log.Error($"{PathOf(file)} does not compile.");

        return program;
    }
}
