/*
 * Switches its own scene object on with a text, and off again once the summed frame time exceeds
 * DisplaySeconds.
 */
using Velmora.Engine.UI;

namespace Velmora.Shop;

/// <summary>A line that tells something for a few seconds.</summary>
public sealed class AssetShopToastPopup : Component
{
    private float elapsed;

    public Label? TextToast { get; set; }

    public float DisplaySeconds { get; set; } = 3;

    public void Open(string text)
    {
        // Opening it again while it shows starts the time anew.
        elapsed = 0;
        TextToast.SetText(text);
        SceneObject.IsActive = true;
    }

    protected override void OnFrame()
    {
        elapsed += Clock.DeltaTime;
        if (elapsed > DisplaySeconds)
            SceneObject.IsActive = false;
    }
}
