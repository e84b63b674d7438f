using System.Numerics;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;
using Velmora.Stage;

namespace Velmora.UI.Game.Choice;

/// <summary>Lies unseen over a thing of the stage that can be chosen, so that the keyboard reaches it too.</summary>
public sealed class ChoiceObjectItem : Button, IScroll
{
    private string thing = "";

    /// <summary>A thing to choose may be as large as the stage.</summary>
    protected override bool IsGround => false;

    /// <summary>Lies over a thing from now on, wherever that goes.</summary>
    public void Cover(string name)
    {
        thing = name;
        Follow();
    }

    /// <summary>The wheel scrolls the story's text from here, too.</summary>
    public void OnScroll(PointerEvent pointer) => GameUIManager.Instance.TapEvent.Alive()?.OnScroll(pointer);

    /// <summary>What moves does not slip away from under a finger that is down.</summary>
    protected override void OnLateFrame()
    {
        if (!Input.IsButtonDown(0))
            Follow();
    }

    private void Follow()
    {
        if (CanvasManager.FindArea(thing) is not { } area
            || Layout.Parent is not LayoutTransform canvas
            || canvas.ScreenToLocal(area.Min) is not { } min
            || canvas.ScreenToLocal(area.Max) is not { } max)
            return;

        Layout.Size = max - min;
        Layout.LocalPosition = new Vector3((min + max) / 2, 0);
    }
}
