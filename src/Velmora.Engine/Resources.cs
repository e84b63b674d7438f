using Velmora.Engine.Content;

namespace Velmora.Engine;

/// <summary>
/// What the game brings along, by path below <c>content/</c> without a file ending, such as
/// <c>Prefabs/Modals/ModalMessage</c>. A path that names nothing from there is also looked for in the folder of its
/// kind: the picture <c>Icons/Gem</c> is <c>Pictures/Icons/Gem</c>.
/// </summary>
public static class Resources
{
    private static readonly Dictionary<(Type Type, string Path), string> Files = [];
    private static readonly Dictionary<(Type Type, string File), Entry> Loaded = [];

    static Resources() => GameLoop.Resetting += Reset;

    /// <summary>The folder <c>content/</c>: beside the program, or in the source checkout that it was built from.</summary>
    public static string Folder { get; set; } = ContentRoot.Find();

    /// <summary>
    /// The resource at a path, made on its first use and shared from then on: a template, a picture, a sound, a text,
    /// or a record written as JSON. None when there is no such thing; a thing of another kind is an error.
    /// </summary>
    public static T? Load<T>(string path)
        where T : class => (T?)Load(typeof(T), path);

    /// <inheritdoc cref="Load{T}"/>
    public static object? Load(Type type, string path)
    {
        if (Find(type, path) is not { } file)
            return null;

        if (Loaded.TryGetValue((type, file), out Entry? entry) && entry.Value is { } known)
            return known;

        object value = ResourceKind.Of(type).Read(type, file);
        Loaded[(type, file)] = new Entry(value);
        return value;
    }

    /// <summary>True when a path names something of this type; nothing is read for it.</summary>
    public static bool Exists(Type type, string path) => Find(type, path) is not null;

    /// <summary>Lets go of everything that nobody else holds; whatever is asked for again is simply made again.</summary>
    public static void ReleaseUnused()
    {
        foreach (Entry entry in Loaded.Values)
            entry.LetGo();

        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
    }

    private static string? Find(Type type, string path)
    {
        if (!Files.TryGetValue((type, path), out string? file) && ContentFiles.Find(ResourceKind.Of(type), path) is { } found)
            Files.Add((type, path), file = found);

        return file;
    }

    private static void Reset()
    {
        Files.Clear();
        Loaded.Clear();
        Folder = ContentRoot.Find();
    }

    /// <summary>A resource that is held until it is let go; then it lives as long as somebody else holds it.</summary>
    private sealed class Entry(object value)
    {
        private readonly WeakReference<object> weak = new(value);
        private object? held = value;

        /// <summary>The resource, held again from now on.</summary>
        public object? Value => held ??= weak.TryGetTarget(out object? alive) ? alive : null;

        public void LetGo() => held = null;
    }
}
