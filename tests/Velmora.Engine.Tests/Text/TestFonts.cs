using Velmora.Engine.Text;

namespace Velmora.Engine.Tests.Text;

/// <summary>The fonts that the game brings along, opened once for all tests.</summary>
internal static class TestFonts
{
    public static FontFamily Family { get; } = FontFamily.Open(FindFolder());

    private static string FindFolder()
    {
        string folder = AppContext.BaseDirectory;
        while (!Directory.Exists(Path.Combine(folder, "content", "Fonts")))
            folder = Path.GetDirectoryName(folder) ?? throw new DirectoryNotFoundException("content/Fonts");

        return Path.Combine(folder, "content", "Fonts");
    }
}
