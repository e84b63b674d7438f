namespace Velmora.Engine.Platform;

/// <summary>Texts that nobody but this user may read, such as a login's password; each change is on disk at once.</summary>
public static class SecretStore
{
    private static ValueFile? file;

    private static ValueFile File => file ??= ValueFile.Load(Path.Combine(AppPaths.Data, "secrets.json"), isPrivate: true);

    /// <summary>The secret of that name, or null.</summary>
    public static string? Get(string name) => File.Get<string>(name);

    /// <summary>Stores a secret; false when it did not reach the disk and will be gone with this run.</summary>
    public static bool Set(string name, string secret)
    {
        File.Set(name, secret);
        return File.Save();
    }

    public static bool Delete(string name)
    {
        File.Delete(name);
        return File.Save();
    }

    internal static void Reset() => file = null;
}
