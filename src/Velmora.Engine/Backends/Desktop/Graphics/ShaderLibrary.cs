using Velmora.Engine.Platform;

namespace Velmora.Engine.Backends.Desktop.Graphics;

/// <summary>What a shader is needed for, beyond what its own text says.</summary>
[Flags]
internal enum ShaderUse
{
    Plain = 0,

    /// <summary>Seen through a mask.</summary>
    Masked = 1,

    /// <summary>Treats a picture that was drawn before.</summary>
    OnScreen = 2,
}

/// <summary>The shaders of <c>content/Shaders</c>, compiled when first used.</summary>
internal sealed class ShaderLibrary
{
    private const string Fallback = "Sprite";

    private readonly Dictionary<(string Name, ShaderUse Use), ShaderProgram> programs = [];
    private readonly string vertex = Read("Common.vert");
    private readonly string common = Read("Common.frag");

    /// <summary>A shader that is missing or has mistakes is logged once, and plain pictures take its place.</summary>
    public ShaderProgram Get(string name, ShaderUse use)
    {
        if (programs.TryGetValue((name, use), out ShaderProgram? program))
            return program;

        program = Load(name, use)
            ?? (name == Fallback ? throw new InvalidOperationException("The graphics driver takes no shader; see the log.") : Get(Fallback, use));
        programs.Add((name, use), program);
        return program;
    }

    private static string PathOf(string file) => Path.Combine(Resources.Folder, "Shaders", file);

    private static string Read(string file) => File.ReadAllText(PathOf(file));

    private ShaderProgram? Load(string name, ShaderUse use)
    {
        string file = $"{name}.frag";
        if (!File.Exists(PathOf(file)))
        {
            Log.Error($"There is no shader {PathOf(file)}.");
            return null;
        }

        string start = "#version 330\n";
        if (use.HasFlag(ShaderUse.Masked))
            start += "#define MASKED\n";
        if (use.HasFlag(ShaderUse.OnScreen))
            start += "#define ON_SCREEN\n";

        // The driver counts lines anew, so that its messages fit the file.
        ShaderProgram? program = ShaderProgram.Compile(vertex, $"{start}#line 1\n{common}\n#line 1\n{Read(file)}");
        if (program is null)
            Log.Error($"{PathOf(file)} does not compile.");

        return program;
    }
}
