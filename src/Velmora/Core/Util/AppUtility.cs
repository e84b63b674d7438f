using Velmora.Core.Configuration;

namespace Velmora.Core.Util;

/// <summary>What the game knows about itself.</summary>
public static class AppUtility
{
    /// <summary>The package of the story that was chosen; the app's own one before that.</summary>
    public static string GetPackageName() =>
        GameManager.FindInstance() is { PackageName: { Length: > 0 } name } ? name : MVPConfigAsset.Current.PackageName;
}
