using Velmora.Engine.UI;
using Velmora.UI.Game;

namespace Velmora.UI.Avatar.Carousel;

/// <summary>A page of the carousel: one character in one look.</summary>
public sealed class AvatarCharacterAvatarItem : Component
{
    public Image? Picture { get; set; }

    /// <summary>What the page shows; its copy at the other end of the strip shows the same.</summary>
    [Transient]
    public AvatarEntry? Entry { get; private set; }

    /// <summary>The place of the entry among all that the carousel was given.</summary>
    [Transient]
    public int Index { get; private set; }

    public void SetData(AvatarEntry entry, int index)
    {
        Entry = entry;
        Index = index;
        Picture!.Sprite = entry.Picture;
        Fit();
    }

    /// <summary>Makes the picture as large as its room allows.</summary>
    public void Fit()
    {
        if (Picture?.Sprite is not null)
            StoryPicture.Fit(Picture, ((LayoutTransform)Picture.Layout.Parent!).Size);
    }
}
