using Velmora.Engine.Drawing;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;
using Velmora.UI.Game;

namespace Velmora.Minigames.Challenges;

/// <summary>Shows a timing challenge as a beam that swings over the whole screen. What it looks for stands where a press wins.</summary>
public sealed class QTESearchlight : Component
{
    /// <summary>How far the beam swings to each side, in degrees.</summary>
    private const float Swing = 24;

    public Image? Beam { get; set; }

    /// <summary>What the beam looks for, hardly to be seen outside of it.</summary>
    public Image? Target { get; set; }

    /// <summary>Holds the target, and turns as the beam does.</summary>
    public SceneObject? TargetArm { get; set; }

    public Color HiddenColor { get; set; }

    /// <param name="beam">Hangs from the middle of its upper edge.</param>
    /// <param name="target">What it looks for.</param>
    /// <param name="angle">Where that is on the ring, whose ends are -180 and 180.</param>
    public void Show(string beam, string target, float angle)
    {
        SceneObject.IsActive = true;
        Beam!.Sprite = StoryPicture.Load(beam);
        Target!.Sprite = StoryPicture.Load(target);
        Target.SceneObject.IsActive = Target.Sprite is not null;
        TargetArm!.Transform.LocalAngle = ToSwing(angle);
        Target.Transform.LocalAngle = -ToSwing(angle);
        Target.Color = HiddenColor;
    }

    /// <summary>Lets the beam point at a place of the ring.</summary>
    public void Point(float angle, bool isOnTarget)
    {
        Beam!.Transform.LocalAngle = ToSwing(angle);
        Color wanted = isOnTarget ? Color.White : HiddenColor;
        Target!.Color = Color.Lerp(Target.Color, wanted, Math.Min(1, Clock.DeltaTime * 14));
    }

    /// <summary>The beam stays where it was stopped, and goes out when that was in vain.</summary>
    public void Stop(bool isOnTarget)
    {
        if (isOnTarget)
            Tween.PunchScale(Target!.SceneObject, new(0.12f, 0.12f, 0), 0.5f);
        else
            Tween.Alpha(Beam!.SceneObject, 0.15f, 0.6f);
    }

    private static float ToSwing(float angle) => angle / 180 * Swing;
}
