using Velmora.Engine.Drawing;
using Velmora.Engine.Objects;

namespace Velmora.Engine.UI.Layout;

/// <summary>Fills the part of its canvas that no notch or bar of the device covers; on a desktop that is all of it.</summary>
public sealed class SafeAreaPanel : Component
{
    protected override void OnEnabled() => Fit();

    protected override void OnLateFrame() => Fit();

    private void Fit()
    {
        Rect safe = Screen.SafeArea;
        Layout.AnchorMin = safe.Min / Screen.Size;
        Layout.AnchorMax = safe.Max / Screen.Size;
        Layout.AnchoredPosition = Layout.SizeOffset = default;
    }
}
