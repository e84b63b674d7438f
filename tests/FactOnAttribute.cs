namespace Velmora;

/// <summary>A test of what not every system has. Where it cannot run it is skipped, and says why.</summary>
public sealed class FactOnAttribute : FactAttribute
{
    /// <param name="systems">Where it runs, such as "Linux macOS".</param>
    /// <param name="reason">Why it cannot run elsewhere.</param>
    public FactOnAttribute(string systems, string reason)
    {
        if (!systems.Split(' ').Any(OperatingSystem.IsOSPlatform))
            Skip = reason;
    }
}
