using System.Numerics;
using Velmora.Core.Constants.Templates;

namespace Velmora.Core.Configuration;

/// <summary>How a build of the game uses the screen.</summary>
public sealed record StandaloneConfigAsset
{
    /// <summary>The app's own story; its saves lie apart from those of the others.</summary>
    public const string MAIN_STORY_IDENTIFIER = "com.halvex.velmora";

    public static StandaloneConfigAsset Current => Resources.Load<StandaloneConfigAsset>(EngineV1TemplateTable.IndividualConfigFile) ?? new();

    /// <summary>The size that all canvases are drawn for.</summary>
    public Vector2 DefaultResolution { get; init; } = new(828, 1472);
}
