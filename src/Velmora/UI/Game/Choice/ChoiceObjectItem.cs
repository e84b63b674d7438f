using System.Numerics;
using Velmora.Engine.UI.Controls;
using Velmora.Stage;

namespace Velmora.UI.Game.Choice;

/// <summary>Lies unseen over a thing of the stage that can be chosen, so that the keyboard reaches it too.</summary>
public sealed class ChoiceObjectItem : Button
{
    /// <summary>What the script calls the thing.</summary>
    public string ObjectName { get; set; } = "";

    protected override void OnLateFrame()
    {
        if (CanvasManager.FindArea(ObjectName) is not { } area
            || Layout.Parent is not LayoutTransform canvas
            || canvas.ScreenToLocal(area.Min) is not { } min
            || canvas.ScreenToLocal(area.Max) is not { } max)
            return;

        Layout.Size = max - min;
        Layout.LocalPosition = new Vector3((min + max) / 2, 0);
    }
}
