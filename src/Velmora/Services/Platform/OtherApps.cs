using System.Collections;
using Velmora.Core.Constants.Server;
using Velmora.Data.Master;
using Velmora.Engine.Tasks;

namespace Velmora.Services.Platform;

/// <summary>Opens pages in the apps that they belong to, where there are such.</summary>
public static class OtherApps
{
    private const double DefaultWait = 1;

    /// <summary>The kind of a story whose hero is a man.</summary>
    private const int Man = 2;

    private static bool isOpening;

    static OtherApps() => GameLoop.Resetting += () => isOpening = false;

    /// <summary>
    /// Opens an app's address, and makes a call when no app has come to the front after a moment. One such attempt is made at a time.
    /// </summary>
    public static IEnumerator OpenAppOrUrl(string appAddress, Action? onFail)
    {
        if (isOpening)
            yield break;

        isOpening = true;
        try
        {
            // A desktop opens nothing but web addresses.
            if (Browser.Open(appAddress))
                yield return Wait.RealSeconds((float)MasterDataManager.GetDoubleConstant("app_open_timeout", DefaultWait));

            if (!AppManager.IsPaused)
                onFail?.Invoke();
        }
        finally
        {
            isOpening = false;
        }
    }

    /// <summary>The same with a web page for the second attempt.</summary>
    public static IEnumerator OpenAppOrUrl(string appAddress, string webAddress) => OpenAppOrUrl(appAddress, () => Browser.Open(webAddress));

    /// <summary>Opens the story's page in the social network, if there is one: the first where the hero is a man, otherwise the second.</summary>
    public static void OpenFacebookApp()
    {
        GameManager game = GameManager.Instance;
        if (AppUrlConstants.SocialPages.ElementAtOrDefault(game.LoadedPlovraData?.Sex == Man ? 0 : 1) is { } page)
            game.StartTask(OpenAppOrUrl($"fb://page/{Path.GetFileName(page)}", page));
    }
}
