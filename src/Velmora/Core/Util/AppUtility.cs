using Velmora.Core.Configuration;

namespace Velmora.Core.Util;

/// <summary>What the game knows about itself.</summary>
public static class AppUtility
{
    static AppUtility() => GameLoop.Resetting += () => (ChosenPackage, IsSolo) = ("", true);

    /// <summary>The package of the story that the player chose; none at first.</summary>
    public static string ChosenPackage { get; set; } = "";

    /// <summary>Whether that story is played alone.</summary>
    public static bool IsSolo { get; set; } = true;

    /// <summary>The package of the story that was chosen; the app's own one before that.</summary>
    public static string GetPackageName() => ChosenPackage.Length > 0 ? ChosenPackage : MVPConfigAsset.Current.PackageName;
}
