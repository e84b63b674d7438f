using System.Numerics;
using Velmora.Data.Master;
using Velmora.Engine.UI;

namespace Velmora.Shop;

/// <summary>An amount of rubies or tickets, such as a price.</summary>
public sealed class FrameAssetNumber : Component
{
    /// <summary>Room between the amount and the text beside it.</summary>
    private const float Gap = 12;

    private float margin;
    private (string Text, float Width) placed;

    public SceneObject? AssetIconRuby { get; set; }

    public SceneObject? AssetIconTicket { get; set; }

    public Label? TextAssetNum { get; set; }

    /// <summary>The text of the button at whose end the amount stands. It keeps clear of it, and in the middle where it can.</summary>
    public Label? Beside { get; set; }

    /// <summary>Shows what something of a story costs.</summary>
    public void Show(LocalProductData product)
    {
        SetRubyFlag(product.IsForRubies);
        SetAssetNum(product.Price);
    }

    public void SetRubyFlag(bool isRuby)
    {
        AssetIconRuby!.IsActive = isRuby;
        AssetIconTicket!.IsActive = !isRuby;
    }

    public void SetAssetNum(int amount) => TextAssetNum.SetText($"{amount}");

    protected override void OnEnabled() => margin = Beside?.Layout.OffsetMin.X ?? 0;

    protected override void OnLateFrame()
    {
        if (Beside is null || placed == (Beside.Text, Layout.Size.X))
            return;

        placed = (Beside.Text, Layout.Size.X);
        float taken = Layout.Size.X - Layout.AnchoredPosition.X + Gap;
        bool fitsInMiddle = Beside.PreferredWidth < ((LayoutTransform)Layout.Parent!).Size.X - (2 * taken);
        Place(fitsInMiddle ? taken : margin, taken);
    }

    protected override void OnDisabled()
    {
        placed = default;
        Place(margin, margin);
    }

    private void Place(float left, float right)
    {
        if (Beside.Alive()?.Layout is not { } text)
            return;

        text.OffsetMin = new Vector2(left, text.OffsetMin.Y);
        text.OffsetMax = new Vector2(-right, text.OffsetMax.Y);
    }
}
