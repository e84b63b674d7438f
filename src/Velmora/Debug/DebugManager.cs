using Velmora.Core.Util.Files;
using Velmora.Debug.Settings;

namespace Velmora.Debug;

/// <summary>The developers' switches and tools. They count only in a development build, where a key lists them.</summary>
public sealed partial class DebugManager : SingletonComponent<DebugManager>
{
    private const string OverrideFolder = "LocalOverload";
    private const Key ListKey = Key.F12;

    public static bool IsDebugBuild => Build.IsDevelopment;

    /// <summary>Whether figures about the running script lie over the story.</summary>
    public bool ShowDebugInfo { get => field && IsDebugBuild; set; }

    /// <summary>Whether a file of a folder stands for one of a story's package. This build takes stories only as they were packed.</summary>
    public static bool IsOverridable(string? packageName, string? path) => false;

    /// <summary>The place of a story's file in that folder, which lies where the game was started.</summary>
    public static string getOverridablePath(string? packageName, string? path) => FileUtility.CombinePath(OverrideFolder, packageName, path)!;

    protected override void OnFrame()
    {
        if (IsDebugBuild && Input.WasKeyPressed(ListKey))
            DeveloperTools.Toggle();
    }
}
