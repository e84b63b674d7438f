using Velmora.Data.Master;

namespace Velmora.UI.Dialogs;

/// <summary>Shows web pages in the system's browser.</summary>
public static class WebPage
{
    static WebPage() => Browser.Missed += ShowAddress;

    /// <summary>Opens a page; where no browser can, the player gets its address.</summary>
    public static void Open(string address)
    {
        if (!Browser.Open(address))
            ShowAddress(address);
    }

    private static void ShowAddress(string address) =>
        GlobalSceneManager.ShowMessageModal(address, MasterDataManager.I18N("WEB_NO_BROWSER"), null);
}
