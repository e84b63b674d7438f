namespace Velmora.UI.Framework.Widgets;

/// <summary>Shows its object for a moment.</summary>
public sealed class TimedNotice : Component
{
    private float remaining;

    public float Seconds { get; set; } = 1;

    /// <summary>Shows it anew, also when it is there still.</summary>
    public void Show()
    {
        remaining = Seconds;
        SceneObject.IsActive = true;
    }

    protected override void OnFrame()
    {
        remaining -= Clock.DeltaTime;
        if (remaining <= 0)
            SceneObject.IsActive = false;
    }
}
