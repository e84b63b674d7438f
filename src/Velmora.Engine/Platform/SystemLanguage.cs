using System.Runtime.InteropServices;

namespace Velmora.Engine.Platform;

/// <summary>The language that the player's device speaks.</summary>
public static unsafe partial class SystemLanguage
{
    private static string? code;

    /// <summary>Two letters, such as "en"; nothing when the system does not say.</summary>
    public static string Code
    {
        get => code ??= Shorten(OperatingSystem.IsWindows() ? AskWindows() : AskEnvironment());
        set => code = value;
    }

    internal static void Reset() => code = null;

    /// <summary>Systems write "ja_JP.UTF-8", "ja-JP" or "C".</summary>
    private static string Shorten(string locale) => locale.Split('_', '-', '.', ':')[0] is { Length: 2 } language ? language.ToLowerInvariant() : "";

    private static string AskEnvironment() =>
        new[] { "LC_ALL", "LC_MESSAGES", "LANG" }
            .Select(Environment.GetEnvironmentVariable)
            .FirstOrDefault(value => !string.IsNullOrEmpty(value)) ?? "";

    private static string AskWindows()
    {
        const int LongestName = 85;
        char* name = stackalloc char[LongestName];
        int length = GetUserDefaultLocaleName(name, LongestName);
        return length > 1 ? new string(name, 0, length - 1) : "";
    }

    [LibraryImport("kernel32")]
    private static partial int GetUserDefaultLocaleName(char* name, int size);
}
