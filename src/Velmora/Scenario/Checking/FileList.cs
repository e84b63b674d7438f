using Velmora.Data.Resources;
using Velmora.Data.Stories;
using Velmora.Engine.Drawing;
using Velmora.Engine.Sound.Decoding;
using Velmora.Engine.Templates;

namespace Velmora.Scenario.Checking;

/// <summary>
/// The files of a story, as its manifest lists them. A package finds a file whatever the case of its letters, but players who have
/// the story from a server get only what the manifest calls so.
/// </summary>
internal sealed class FileList(ScenarioManifest? story)
{
    private readonly IReadOnlyCollection<ManifestAsset> files = story?.GetAssets() ?? [];

    /// <summary>The paths of all files; none where nobody has listed them.</summary>
    public IEnumerable<string> Names => files.Select(file => file.Path ?? "");

    public bool Has(string name) => files.Count > 0 ? story!.FindAsset(name) is not null : ResourceProvider.Has(name);

    /// <summary>Why the game cannot show a picture of an unusual name; none when nothing speaks against it.</summary>
    public string? FindPictureMistake(string name) => ReadUnless(PictureHead.Endings, name) is { } file ? PictureHead.FindMistake(file) : null;

    /// <summary>Why the game cannot play a sound of an unusual name; none when nothing speaks against it.</summary>
    public string? FindSoundMistake(string name) => ReadUnless(SoundHead.Endings, name) is { } file ? SoundHead.FindMistake(file) : null;

    /// <summary>What to say of a file that is not there. Who leaves out its ending or its folder means it all the same.</summary>
    public string Miss(string name)
    {
        string[] paths = [.. Names];
        string hint = Suggestion.For(name, paths);
        if (hint.Length == 0 && Array.Find(paths, path => Path.GetFileNameWithoutExtension(path) == Path.GetFileNameWithoutExtension(name)) is { } namesake)
            hint = $" Did you mean '{namesake}'?";

        return $"The story has no file \"{name}\".{hint}";
    }

    /// <summary>The packer has looked into files with the usual endings, so that nobody has to read them here.</summary>
    private static byte[]? ReadUnless(string[] usual, string name) =>
        usual.Contains(Path.GetExtension(name).ToLowerInvariant()) ? null : ResourceProvider.LoadBytes(name);
}
