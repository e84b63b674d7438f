using System.Numerics;
using Velmora.Engine.Objects;

namespace Velmora.Engine.UI.Layout;

/// <summary>Makes its rectangle as large as the content on the same object asks for: a layout, a text or a picture.</summary>
public sealed class ContentFitter : Component
{
    public bool FitsWidth { get; set => Change(ref field, value); }

    public bool FitsHeight { get; set => Change(ref field, value); }

    internal bool Fits(int axis) => axis == 0 ? FitsWidth : FitsHeight;

    internal void Fit(int axis)
    {
        if (!Fits(axis) || LayoutWish.Of(Layout, axis) is not { } wish)
            return;

        Vector2 size = Layout.Size;
        size[axis] = wish.Preferred;
        Layout.Size = size;
    }

    protected override void OnEnabled()
    {
        Layout.Fitter = this;
        LayoutQueue.Add(Layout);
    }

    protected override void OnDisabled() => Layout.Fitter = null;

    private void Change(ref bool field, bool value)
    {
        field = value;
        LayoutQueue.Add(this);
    }
}
