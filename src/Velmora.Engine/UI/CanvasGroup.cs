using Velmora.Engine.Objects;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;

namespace Velmora.Engine.UI;

/// <summary>Fades, blocks or opens up an object and all below it together.</summary>
public sealed class CanvasGroup : Component
{
    /// <summary>Multiplies the alpha of everything; nothing more is drawn at 0, but taps still meet it.</summary>
    public float Alpha { get; set; } = 1;

    /// <summary>Off, controls do not react, but still keep taps from what lies behind them.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Off, taps pass through everything.</summary>
    public bool TakesInput { get; set; } = true;

    /// <summary>On, the groups further up have no say here.</summary>
    public bool IgnoresParents { get; set; }

    /// <summary>
    /// On, all of it is invisible and deaf, whatever else is set here, but goes on, unlike an object that is inactive. When that is over,
    /// its controls are as new as if they had just come up.
    /// </summary>
    [Transient]
    public bool IsCovered
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            if (value)
                EventSystem.LeaveFocus(SceneObject);
            else
                Control.AppearBelow(SceneObject);
        }
    }

    /// <summary>True when no group on the object or above it keeps its controls from reacting.</summary>
    public static bool IsInteractable(SceneObject node)
    {
        for (SceneObject? each = node; each is not null; each = each.Parent)
        {
            if (each.GetComponent<CanvasGroup>() is not { Enabled: true } group)
                continue;

            if (!group.Interactable || group.IsCovered)
                return false;

            if (group.IgnoresParents)
                return true;
        }

        return true;
    }
}
