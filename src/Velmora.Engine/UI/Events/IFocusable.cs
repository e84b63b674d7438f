namespace Velmora.Engine.UI.Events;

/// <summary>Takes what is typed while it has the focus: a press on it gives the focus, a press elsewhere takes it.</summary>
public interface IFocusable
{
    void OnFocusChanged(bool hasFocus);
}
