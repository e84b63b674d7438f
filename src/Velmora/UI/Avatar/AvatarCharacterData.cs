using Velmora.Engine.Drawing;

namespace Velmora.UI.Avatar;

/// <summary>A character of the story that a player can be.</summary>
public sealed record AvatarCharacterData
{
    /// <summary>As scripts call the character.</summary>
    public required string CharacterID { get; init; }

    /// <summary>What the character is called until the player gives it a name.</summary>
    public string Label { get; init; } = "";

    /// <summary>Who the character is.</summary>
    public string Description { get; init; } = "";

    public GenderIdentity GenderIdentities { get; init; }

    /// <summary>A picture of each look, at least one; its place is the look's number.</summary>
    public required IReadOnlyList<Sprite> SpriteStyles { get; init; }
}
