using Velmora.Engine.Objects;

namespace Velmora.Engine.UI;

/// <summary>The layouts that wait to be computed; whoever reads a place or size has them settled first.</summary>
internal static class LayoutQueue
{
    public static void Add(LayoutTransform changed)
    {
    }

    public static void Settle()
    {
    }
}
