namespace Velmora.Engine.Platform;

/// <summary>What kind of build is running.</summary>
public static class Build
{
#if DEBUG
    private const bool WasMadeForDevelopment = true;
#else
    private const bool WasMadeForDevelopment = false;
#endif

    /// <summary>True in a build for developers, where debug tools may show.</summary>
    public static bool IsDevelopment { get; set; } = WasMadeForDevelopment;

    internal static void Reset() => IsDevelopment = WasMadeForDevelopment;
}
