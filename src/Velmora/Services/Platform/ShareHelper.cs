using Velmora.Core.Configuration;
using Velmora.Data.Master;
using Velmora.UI.Dialogs;

namespace Velmora.Services.Platform;

/// <summary>Lets the player tell friends of the game: a text goes to the clipboard, a chat opens in the browser.</summary>
public static class ShareHelper
{
    public enum ChatApp
    {
        NONE = 0,
        FBMessenger = 1,
        Whatsapp = 2,
        Discord = 3,
    }

    /// <summary>Copies a message with the link to the game below it, and tells the player so.</summary>
    public static void ShareAppLink(bool fromMenu, string? message)
    {
        MVPConfigAsset build = MVPConfigAsset.Current;
        string link = fromMenu ? build.AppStoreLinkURL_menu : build.AppStoreLinkURL;
        Clipboard.Text = string.IsNullOrEmpty(message) ? link : $"{message}\n\n{link}";
        GlobalSceneManager.ShowMessageModal(MasterDataManager.I18N("SHARE_COPIED_MESSAGE"), MasterDataManager.I18N("SHARE_COPIED"), null);
    }

    /// <summary>Opens the chat's own page. That leads on to its program, where the player has one.</summary>
    public static void OpenChatApp(ChatApp app)
    {
        string? page = app switch
        {
            ChatApp.FBMessenger => "https://www.facebook.com/messages",
            ChatApp.Whatsapp => "https://web.whatsapp.com",
            ChatApp.Discord => "https://discord.com/app",
            _ => null,
        };
        if (page is not null)
            WebPage.Open(page);
    }
}
