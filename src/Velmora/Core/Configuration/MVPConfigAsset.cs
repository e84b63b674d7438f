namespace Velmora.Core.Configuration;

/// <summary>What a build of the game brings.</summary>
public sealed record MVPConfigAsset
{
    public static MVPConfigAsset Current => Resources.Load<MVPConfigAsset>("Individual/mvp_config") ?? new();

    /// <summary>The package of the story that plays until another one is chosen.</summary>
    public string PackageName { get; init; } = StandaloneConfigAsset.MAIN_STORY_IDENTIFIER;
}
