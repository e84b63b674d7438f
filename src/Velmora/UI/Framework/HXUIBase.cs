using Velmora.Engine.Objects;

namespace Velmora.UI.Framework;

/// <summary>Base of every window, dialog and bar.</summary>
public abstract class HXUIBase : Component
{
    public virtual void Open() => SceneObject.IsActive = true;

    public virtual void Hide() => SceneObject.IsActive = false;
}
