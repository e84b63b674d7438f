using Velmora.Data.Stories;
using Velmora.Engine.Drawing;

namespace Velmora.Episodes;

// Where the save stands in the running package. Episodes and chapters are chosen by their place in the manifest, not by their ids.
public sealed partial class GameManager
{
    public ManifestEpisode? GetEpisodeManifest() => Engine?.Manifest?.Episodes?.ElementAtOrDefault((LoadedSaveData?.StoryId ?? 0) - 1);

    /// <summary>The chapter that is played, or one so many places behind it.</summary>
    public ManifestChapter? GetChapterManifest(int chapterOffsetIndex = 0) =>
        GetEpisodeManifest()?.Chapters?.ElementAtOrDefault((LoadedSaveData?.ChapterId ?? 0) - 1 + chapterOffsetIndex);

    /// <summary>The files of the chapters behind the one that is played, each once.</summary>
    public IEnumerable<ManifestAsset> GetAllOtherAssets() => GetChapterManifest() is not { } chapter
        ? []
        : GetEpisodeManifest()!.Chapters!
            .Where(other => other.Id > chapter.Id)
            .OrderBy(other => other.Id)
            .SelectMany(other => other.Assets ?? [])
            .DistinctBy(asset => asset.Hash);

    /// <summary>The game is played upright.</summary>
    public static void FixPortrait() => Screen.IsLying = false;

    /// <summary>The game is played across.</summary>
    public static void FixLandScape() => Screen.IsLying = true;

    /// <summary>Turns the screen as a stage of this size lies.</summary>
    public static void TurnScreen(float width, float height)
    {
        if (width < height)
            FixPortrait();
        else
            FixLandScape();
    }

    /// <summary>Turns it as the package asks; one that does not ask leaves it as it is.</summary>
    private static void TurnScreen(ScenarioManifest manifest)
    {
        if (manifest.Resolution is { } size)
            TurnScreen(size.Width, size.Height);
    }
}
