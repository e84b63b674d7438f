using System.Numerics;
using Velmora.Core.Configuration;
using Velmora.Engine.Drawing;

namespace Velmora.UI.Framework.Widgets.Gestures;

/// <summary>Tells of swipes, wherever on the screen they are made. Mouse and fingers count alike.</summary>
public sealed class SwipeDetector : SingletonComponent<SwipeDetector>
{
    /// <summary>What the player did before the detector was there is no swipe.</summary>
    private const double Pause = 1;

    private double birth;

    public event Action? OnSwipeUp;

    public event Action? OnSwipeDown;

    public event Action? OnSwipeLeft;

    public event Action? OnSwipeRight;

    /// <summary>Where the pointer is, in pixels.</summary>
    public Vector2 FingerDown { get; private set; }

    /// <summary>Where the swipe began; who hears of one can still ask.</summary>
    public Vector2 FingerUp { get; private set; }

    /// <summary>Lets a finger's swipe count only when it leaves the screen.</summary>
    public bool DetectSwipeOnlyAfterRelease { get; set; }

    /// <summary>The way that a swipe has to pass, in units of the interface: a small window has fewer pixels for it.</summary>
    public float SwipeThreshold { get; set; } = 100;

    public bool IsEnableSwipeEvent { get; set; } = true;

    protected override void OnWake()
    {
        birth = Clock.RealTime;
        ClaimInstance();
    }

    protected override void OnFrame()
    {
        if (Input.WasButtonPressed(0))
            FingerUp = FingerDown = Input.PointerPosition;
        else if (Input.IsButtonDown(0) && !DetectSwipeOnlyAfterRelease)
            FingerDown = Input.PointerPosition;

        if (Input.WasButtonReleased(0))
            MoveTo(Input.PointerPosition);

        foreach (Touch touch in Input.Touches)
            Follow(touch);
    }

    private void Follow(Touch touch)
    {
        if (touch.Phase is TouchPhase.Began)
            FingerUp = FingerDown = touch.Position;
        else if (touch.Phase is TouchPhase.Ended || (touch.Phase is TouchPhase.Moved && !DetectSwipeOnlyAfterRelease))
            MoveTo(touch.Position);
    }

    private void MoveTo(Vector2 point)
    {
        FingerDown = point;
        Vector2 way = FingerDown - FingerUp;
        Vector2 length = Vector2.Abs(way) * StandaloneConfigAsset.Current.DefaultResolution.Y / Screen.Height;
        if (Clock.RealTime - birth < Pause || Math.Max(length.X, length.Y) <= SwipeThreshold || length.X == length.Y)
            return;

        if (IsEnableSwipeEvent)
            (length.Y > length.X ? way.Y > 0 ? OnSwipeUp : OnSwipeDown : way.X > 0 ? OnSwipeRight : OnSwipeLeft)?.Invoke();

        FingerUp = FingerDown;
    }
}
