using Velmora.Engine.Drawing;

namespace Velmora.UI.Avatar.Carousel;

/// <summary>A character in one of its looks, as a carousel shows it.</summary>
public sealed record AvatarEntry(AvatarCharacterData Character, int LooksID)
{
    public Sprite Picture => Character.SpriteStyles[LooksID];
}
