using Velmora.Data.Resources;
using Velmora.Data.User;
using Velmora.Debug.Settings;
using Velmora.Engine.UI;
using Velmora.Scenario;
using Velmora.UI.Framework;

namespace Velmora.Debug;

/// <summary>Figures about the running script, over the story, for developers.</summary>
public sealed class InGameDebugUI : HXUIGameComponent
{
    private float smoothedFrameTime;
    private (int Episode, int Chapter) shown;
    private long usedAssetBytes;

    public Label? Details { get; set; }

    public override void Init()
    {
        base.Init();
        shown = default;
        SceneObject.IsActive = DebugManager.FindInstance()?.ShowDebugInfo == true;
    }

    protected override void OnFrame()
    {
        smoothedFrameTime += (Clock.RealDeltaTime - smoothedFrameTime) * 0.1f;
        GameManager game = GameManager.Instance;
        if (game.ActiveThread.Alive() is { } thread && game.LoadedSaveData is { } save)
            Refresh(game, thread, save);
    }

    private void OnClickDetails() => InGameSettingsDebugUI.Show();

    private void Refresh(GameManager game, CommandThread thread, UserSaveData save)
    {
        if (shown != (save.EpisodeId, save.ChapterId))
        {
            shown = (save.EpisodeId, save.ChapterId);
            usedAssetBytes = SumAssets(game);
        }

        Details!.Text = $"""
            {smoothedFrameTime * 1000:0.0} ms ({1 / smoothedFrameTime:0} fps)
            cmd : {thread.CommandId}/{thread.Commands.Count}
            BUILD : {game.LoadedPlovraData?.Serial}
            chap : {save.ChapterId}/{game.GetEpisodeManifest()?.Chapters?.Count}
            Used Assets : {usedAssetBytes / 1000}KB
            """;
    }

    /// <summary>The size of the chapter's files in the cache; those that are not there count for nothing.</summary>
    private static long SumAssets(GameManager game) => (game.GetChapterManifest()?.Assets ?? [])
        .Select(asset => StoryFiles.AssetPath(game.Engine?.Manifest?.Package, asset.Hash))
        .Where(File.Exists)
        .Sum(path => new FileInfo(path!).Length);
}
