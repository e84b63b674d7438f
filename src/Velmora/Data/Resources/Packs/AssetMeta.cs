namespace Velmora.Data.Resources.Packs;

/// <summary>The keys and values that a packed file carries beside its data. A value that is there must fit the type asked for.</summary>
public sealed class AssetMeta(IReadOnlyDictionary<string, string>? meta)
{
    private static IAssetMetaSource? source;

    static AssetMeta() => GameLoop.Resetting += () => source = null;

    /// <summary>The meta of a resource that was loaded from a pack; none for all others.</summary>
    public static AssetMeta? GetAssetMeta(string name) => source?.GetAssetMeta(name);

    /// <summary>Installs who remembers the packs of loaded resources.</summary>
    public static void SetSource(IAssetMetaSource? newSource) => source = newSource;

    public bool Has(string key) => Get(key) is not null;

    public string GetString(string key, string defaultValue) => Get(key) ?? defaultValue;

    public int GetInt(string key, int defaultValue) => Get(key) is { } value ? int.Parse(value) : defaultValue;

    public float GetFloat(string key, float defaultValue) => Get(key) is { } value ? float.Parse(value) : defaultValue;

    public bool GetBool(string key, bool defaultValue) => Get(key) is { } value ? bool.Parse(value) : defaultValue;

    private string? Get(string key) => meta?.GetValueOrDefault(key);
}
