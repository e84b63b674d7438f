namespace Velmora.UI.Framework;

/// <summary>Makes interface units from templates.</summary>
public static class HXUIManager
{
    /// <summary>What a loading dialog shows.</summary>
    public enum LoadingKind
    {
        Normal = 0,
        Gauge = 1,
        Title = 2,
    }
}
