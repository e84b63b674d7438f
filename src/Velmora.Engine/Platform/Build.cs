namespace Velmora.Engine.Platform;

/// <summary>What kind of build is running.</summary>
public static class Build
{
    /// <summary>True for developers, who get tools that no player should see.</summary>
    public static bool IsDevelopment { get; set; }

    internal static void Reset() => IsDevelopment = false;
}
