namespace Velmora.Debug;

/// <summary>The developers' switches. They count only in a development build.</summary>
public sealed class DebugManager : SingletonComponent<DebugManager>
{
    /// <summary>Whether figures about the running script lie over the story.</summary>
    public bool ShowDebugInfo { get => field && Build.IsDevelopment; set; }
}
