namespace Velmora.Engine.Drawing;

/// <summary>Numbers for the states of textures and materials: no two states have the same, so equal numbers mean an equal look.</summary>
internal static class Revision
{
    private static long last;

    public static long Next() => Interlocked.Increment(ref last);
}
