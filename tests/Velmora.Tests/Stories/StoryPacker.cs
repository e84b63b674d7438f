using System.Diagnostics;

namespace Velmora.Tests.Stories;

/// <summary>The tool with which the build packs the stories.</summary>
internal static class StoryPacker
{
    /// <summary>Packs a folder of stories into its folder "bin", and gives back what it tells the authors.</summary>
    public static string[] Pack(string folder)
    {
        // The game that was played last may have left an older one there.
        string packer = Directory.GetFiles(Path.Combine(Resources.Folder, "../tools/StoryPackages/bin"), "StoryPackages.dll", SearchOption.AllDirectories)
            .MaxBy(File.GetLastWriteTimeUtc)!;
        using Process packing = Process.Start(
            new ProcessStartInfo("dotnet", [packer, folder, Path.Combine(folder, "bin")]) { RedirectStandardError = true })!;
        Task<string> told = packing.StandardError.ReadToEndAsync();
        if (!packing.WaitForExit(TimeSpan.FromMinutes(1)))
        {
            packing.Kill();
            Assert.Fail("The stories are never packed.");
        }

        string[] mistakes = told.Result.Split('\n', StringSplitOptions.RemoveEmptyEntries);
        Assert.Equal(mistakes.Length == 0 ? 0 : 1, packing.ExitCode);
        return mistakes;
    }
}
