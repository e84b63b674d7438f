namespace Velmora.UI.Game.Screens;

/// <summary>A chapter that was finished or can be played next, with its price.</summary>
/// <param name="EpisodeId">The episode that it belongs to.</param>
/// <param name="EpisodeName">As the story's manifest names it.</param>
/// <param name="ChapterId">Also the number in the keys of the chapter's texts.</param>
/// <param name="ChapterName">As the story's manifest names it.</param>
/// <param name="AssetType">What it costs: 2 for rubies, 3 for tickets.</param>
/// <param name="AssetNum">How many of them.</param>
public readonly record struct ScenarioInfo(
    int EpisodeId, string EpisodeName, int ChapterId, string ChapterName, int AssetType, int AssetNum);
