using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI.Controls;
using Velmora.Stage;

namespace Velmora.UI.Game.Choice;

/// <summary>Lies unseen over a thing of the stage that can be chosen, so that the keyboard reaches it too.</summary>
public sealed class ChoiceObjectItem : Button
{
    private string thing = "";

    /// <summary>Lies over a thing from now on, wherever that goes.</summary>
    public void Cover(string name)
    {
        thing = name;
        Follow();
    }

    protected override void OnLateFrame() => Follow();

    private void Follow()
    {
        if (CanvasManager.FindArea(thing) is not { } area || Layout.Parent is not LayoutTransform canvas)
            return;

        // What fills the view would count as the ground that things lie on, which no key reaches.
        const float Margin = 0.05f;
        if (area.Width > Screen.Width * (1 - Margin) && area.Height > Screen.Height * (1 - Margin))
            area = area.Intersect(new Rect(Screen.Size * Margin, Screen.Size * (1 - (2 * Margin))));

        if (canvas.ScreenToLocal(area.Min) is not { } min || canvas.ScreenToLocal(area.Max) is not { } max)
            return;

        Layout.Size = max - min;
        Layout.LocalPosition = new Vector3((min + max) / 2, 0);
    }
}
