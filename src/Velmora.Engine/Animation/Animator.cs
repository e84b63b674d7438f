using Velmora.Engine.Objects;

namespace Velmora.Engine.Animation;

/// <summary>Plays named states of an object and all below it.</summary>
public class Animator : Component
{
    internal static void StepAll()
    {
    }
}
