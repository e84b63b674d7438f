using System.Collections;
using Velmora.Engine.Tasks;
using Velmora.Engine.UI;

namespace Velmora.UI.Framework.Widgets;

/// <summary>
/// A needle that sweeps round a gauge and back, and the arc in which it should be stopped. Angles are degrees from the bottom,
/// counter-clockwise.
/// </summary>
public sealed class CircleGauge : Component
{
    private float elapsed;
    private FrameTask? aroundRoutine;

    /// <summary>Draws the arc.</summary>
    public Image? FillImage { get; set; }

    /// <summary>The needle, drawn so that it points down; it is only turned.</summary>
    public SceneObject? StickObject { get; set; }

    /// <summary>How wide the arc is.</summary>
    public float FillAmount
    {
        get;
        set
        {
            field = value;
            UpdateFill();
        }
    }

    /// <summary>Where the arc begins.</summary>
    public float FillAngle
    {
        get;
        set
        {
            field = value;
            UpdateFill();
        }
    }

    /// <summary>The needle sweeps from this angle to the same one on the other side.</summary>
    public float StickMaxAngle
    {
        get;
        set
        {
            field = value;
            UpdateFill();
        }
    }
    = 90;

    public float StickAngle
    {
        get;
        set
        {
            field = value;
            if (StickObject is not null)
                StickObject.Transform.LocalRotation = Transform.FromDegrees(new(0, 0, Math.Clamp(value, -StickMaxAngle, StickMaxAngle)));
        }
    }

    /// <summary>Seconds from one end to the other.</summary>
    public float StickAroundTime { get; set; } = 2;

    public bool IsSweeping => aroundRoutine is { IsRunning: true };

    public bool IsSuccess => StickAngle >= FillAngle && StickAngle <= FillAngle + FillAmount;

    /// <summary>Begins the sweep at its first end.</summary>
    public void StartAround()
    {
        aroundRoutine?.Stop();
        ResetAround();
        aroundRoutine = StartTask(Around());

        // Tasks go on when all presses of a frame were heard.
        IEnumerator Around()
        {
            while (true)
            {
                yield return null;
                elapsed += Clock.DeltaTime;
                StickAngle = AngleAt(elapsed);
            }
        }
    }

    /// <summary>
    /// Stops the needle where the player saw it. They may have pressed at any time since the last picture: if the needle came
    /// through the arc meanwhile, that is where it stops, so that few frames a second take nobody's success away.
    /// </summary>
    public void StopAround()
    {
        if (!IsSweeping)
            return;

        aroundRoutine!.Stop();
        float next = AngleAt(elapsed + Clock.DeltaTime);
        float nearest = Math.Clamp(StickAngle, FillAngle, FillAngle + Math.Max(0, FillAmount));
        if (nearest >= Math.Min(StickAngle, next) && nearest <= Math.Max(StickAngle, next))
            StickAngle = nearest;
    }

    /// <summary>Puts the needle at its first end.</summary>
    public void ResetAround()
    {
        elapsed = 0;
        StickAngle = StickMaxAngle;
    }

    protected override void OnWake() => UpdateFill();

    private float AngleAt(float seconds)
    {
        float sweeps = StickAroundTime > 0 ? seconds / StickAroundTime % 2 : 0;
        return float.Lerp(StickMaxAngle, -StickMaxAngle, sweeps > 1 ? 2 - sweeps : sweeps);
    }

    /// <summary>Shows as much of the arc as the needle can reach.</summary>
    private void UpdateFill()
    {
        if (FillImage is null)
            return;

        float start = Math.Clamp(FillAngle, -StickMaxAngle, StickMaxAngle);
        float end = Math.Clamp(FillAngle + FillAmount, -StickMaxAngle, StickMaxAngle);
        FillImage.Fill = ImageFill.Radial;
        FillImage.FillOrigin = Side.Bottom;
        FillImage.FillsClockwise = false;
        FillImage.FillAmount = (end - start) / 360;
        FillImage.Transform.LocalRotation = Transform.FromDegrees(new(0, 0, start));
    }
}
