namespace Velmora.Engine.Tweens;

/// <summary>A value on its way.</summary>
public sealed class Tween
{
    internal static void StepAll()
    {
    }
}
