using System.Text.Json.Serialization;

namespace Velmora.Core.Configuration;

/// <summary>What a build of the game brings.</summary>
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed record MVPConfigAsset
{
    static MVPConfigAsset() => GameLoop.Resetting += () => ChosenStory = null;

    public static MVPConfigAsset Current
    {
        get
        {
            MVPConfigAsset config = Resources.Load<MVPConfigAsset>("Individual/mvp_config") ?? new();
            return ChosenStory is null ? config : config with { PackageName = ChosenStory };
        }
    }

    /// <summary>A package to play instead of the build's own.</summary>
    public static string? ChosenStory { get; set; }

    /// <summary>The package of the story that plays until another one is chosen.</summary>
    public string PackageName { get; init; } = StandaloneConfigAsset.MAIN_STORY_IDENTIFIER;

    /// <summary>The name under which the game's rooms are kept apart from those of others.</summary>
    public string RoomServiceAppId { get; init; } = "velmora";

    /// <summary>A questionnaire on the web; the player's number follows.</summary>
    public string QuestionnaireURL { get; init; } = "";

    /// <summary>Leads friends to the game, from a page.</summary>
    public string AppStoreLinkURL { get; init; } = "";

    /// <summary>The same from the menu.</summary>
    public string AppStoreLinkURL_menu { get; init; } = "";
}
