using System.Numerics;

namespace Velmora.Engine.UI.Controls;

/// <summary>How the content of a scroll view moves on its own: thrown, sprung back from beyond its ends, or sent by the wheel.</summary>
internal sealed class ScrollMotion
{
    /// <summary>Ways shorter than this are none.</summary>
    public const float Still = 0.01f;

    /// <summary>The part of a throw's speed that is left after a second.</summary>
    private const float SpeedRest = 0.135f;

    /// <summary>The part of the wheel's way that is left after a second.</summary>
    private const float WheelRest = 1e-8f;

    /// <summary>How stiff the spring at the ends is.</summary>
    private const float Stiffness = 20;

    /// <summary>In units a second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>What is left of the way that the wheel has sent the content.</summary>
    public Vector2 WheelWay { get; private set; }

    public bool FollowsWheel => WheelWay != Vector2.Zero;

    public void Stop() => Velocity = WheelWay = default;

    public void Send(Vector2 way)
    {
        Velocity = default;
        WheelWay += way;
    }

    /// <summary>Follows a content that is moved from outside, so that it can be thrown.</summary>
    public void Measure(Vector2 way, float time)
    {
        if (time > 0)
            Velocity = Vector2.Lerp(Velocity, way / time, Math.Min(1, time * 10));
    }

    /// <summary>The way of one frame.</summary>
    /// <param name="back">How far the content lies beyond its ends, seen from there.</param>
    /// <param name="springs">Whether it springs back from there.</param>
    /// <param name="glides">Whether it moves on when nothing holds it.</param>
    /// <param name="time">Seconds.</param>
    public Vector2 Step(Vector2 back, bool springs, bool glides, float time)
    {
        if (FollowsWheel)
        {
            Vector2 part = WheelWay.Length() < 1 ? WheelWay : WheelWay * (1 - MathF.Pow(WheelRest, time));
            WheelWay -= part;
            return part;
        }

        if (Velocity == Vector2.Zero && back == Vector2.Zero)
            return default;

        (float x, float speedX) = springs && back.X != 0 ? Spring(-back.X, Velocity.X, time) : Glide(glides ? Velocity.X : 0, time);
        (float y, float speedY) = springs && back.Y != 0 ? Spring(-back.Y, Velocity.Y, time) : Glide(glides ? Velocity.Y : 0, time);
        Velocity = new Vector2(speedX, speedY);
        return new Vector2(x, y);
    }

    private static (float Way, float Speed) Glide(float speed, float time)
    {
        speed *= MathF.Pow(SpeedRest, time);
        return Math.Abs(speed) < 1 ? (0, 0) : (speed * time, speed);
    }

    /// <summary>A spring that comes to rest without swinging.</summary>
    private static (float Way, float Speed) Spring(float distance, float speed, float time)
    {
        float rest = MathF.Exp(-Stiffness * time);
        float pull = (speed + (Stiffness * distance)) * time;
        float next = (distance + pull) * rest;
        return Math.Abs(next) < Still ? (-distance, 0) : (next - distance, (speed - (Stiffness * pull)) * rest);
    }
}
