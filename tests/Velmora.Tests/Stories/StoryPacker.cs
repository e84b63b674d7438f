using System.Diagnostics;

namespace Velmora.Tests.Stories;

/// <summary>The tool with which the build packs the stories.</summary>
internal static class StoryPacker
{
    /// <summary>Where it lies. The game that was played last may have left an older one there.</summary>
    public static string Program => Directory.GetFiles(Path.Combine(Resources.Folder, "../tools/StoryPackages/bin"), "StoryPackages.dll", SearchOption.AllDirectories)
        .MaxBy(File.GetLastWriteTimeUtc)!;

    /// <summary>Packs a folder of stories into its folder "bin", and gives back what it tells the authors, with "/" in all paths.</summary>
    public static string[] Pack(string folder)
    {
        using Process packing = Process.Start("dotnet", [Program, folder, Path.Combine(folder, "bin")]);
        if (!packing.WaitForExit(Patience.Limit))
        {
            packing.Kill();
            Assert.Fail("The stories are never packed.");
        }

        Assert.Equal(0, packing.ExitCode);
        return [.. File.ReadLines(Path.Combine(folder, "bin/mistakes.txt")).Select(line => line.Replace(Path.DirectorySeparatorChar, '/'))];
    }
}
