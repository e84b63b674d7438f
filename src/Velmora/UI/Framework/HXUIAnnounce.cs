using Velmora.UI.Dialogs;

namespace Velmora.UI.Framework;

/// <summary>A banner that tells something, and leaves on its own.</summary>
public class HXUIAnnounce : HXUIBase
{
    private float elapsed;

    /// <summary>Seconds until the banner leaves; 0 or less keeps it.</summary>
    public float LifeTime { get; set; } = 3;

    /// <summary>
    /// Begins to leave: as the frame on the banner has it, or at once when there is none or nobody has seen the banner yet. From the end of
    /// its time until it is gone this is called every frame.
    /// </summary>
    public virtual void StartOut()
    {
        if (!SceneObject.IsActive || SceneObject.GetComponentBelow<DialogItem>() is not { } frame)
        {
            Hide();
            return;
        }

        frame.Parent = this;
        frame.PlayOut();
    }

    public override void OnFinal()
    {
        base.OnFinal();
        SceneObject.Destroy();
    }

    protected override void OnFrame()
    {
        elapsed += Clock.DeltaTime;
        if (LifeTime > 0 && elapsed > LifeTime)
            StartOut();
    }
}
