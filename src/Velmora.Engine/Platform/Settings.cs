namespace Velmora.Engine.Platform;

/// <summary>Whole numbers and texts that outlast the game. Changes reach the disk with <see cref="Save"/>, also made when the game quits.</summary>
public static class Settings
{
    private static ValueFile? file;

    private static ValueFile File => file ??= ValueFile.Load(Path.Combine(AppPaths.Data, "settings.json"), isPrivate: false);

    /// <summary>The number of that name; the default when there is none or it is a text.</summary>
    public static int GetInt(string name, int defaultValue = 0) => File.Get<int?>(name) ?? defaultValue;

    public static void SetInt(string name, int value) => File.Set(name, value);

    /// <summary>The text of that name; the default when there is none or it is a number.</summary>
    public static string GetString(string name, string defaultValue = "") => File.Get<string>(name) ?? defaultValue;

    public static void SetString(string name, string value) => File.Set(name, value);

    public static bool Has(string name) => File.Has(name);

    public static void Delete(string name) => File.Delete(name);

    /// <summary>Writes the changes now; false, with a log entry, when the disk refuses.</summary>
    public static bool Save() => file?.Save() ?? true;

    /// <summary>Forgets what is in memory, so that the next access reads the file again.</summary>
    internal static void Reset() => file = null;
}
