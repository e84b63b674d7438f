using Velmora.Engine.Objects;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;
using Velmora.Engine.UI.TextFields;

namespace Velmora.Engine.UI.Keys;

/// <summary>
/// Gives the caret to the field that typed letters are for, as a press on it does: to the one that has the ring, or to the only one of a
/// page. Whoever has written there and pressed elsewhere gets the caret back, but only until something comes up over it.
/// </summary>
internal sealed class KeyPen
{
    /// <summary>The field in which the player wrote last.</summary>
    private InputField? last;

    /// <summary>Whether the caret has come back there by itself.</summary>
    private bool isLent;

    /// <summary>Says which field has got the caret by this, if any.</summary>
    public InputField? Step(Control? chosen, bool isByPlayer)
    {
        if (EventSystem.Focus is InputField focus)
        {
            Stay(focus);
            return null;
        }

        bool isTyping = !string.IsNullOrWhiteSpace(Input.TypedText);
        bool canComeBack = !isByPlayer && last.Alive() is { } left && KeyReach.CanBeChosen(left);
        if (EventSystem.Focus is not null || (!isTyping && !canComeBack))
            return null;

        InputField? field = chosen as InputField ?? KeyReach.OnlyField;
        if (field is null || (!isTyping && field != last))
        {
            WaitForField();
            return null;
        }

        (last, isLent) = (field, !isTyping);
        EventSystem.Focus = field;
        return field;
    }

    private void Stay(InputField focus)
    {
        isLent &= focus == last && Input.TypedText.Length == 0;
        last = focus;
        if (isLent && !KeyReach.CanBeChosen(focus))
            EventSystem.Focus = null;
    }

    /// <summary>What lies over the field may be on its way out, and no longer react: whoever writes on then means the field.</summary>
    private void WaitForField()
    {
        if (last.Alive() is { IsInteractable: true } field
            && EventSystem.FindTarget(field.Layout.ScreenRect.Center) is { } cover
            && !CanvasGroup.IsInteractable(cover))
        {
            Input.KeepText();
        }
    }
}
