using Velmora.Core.Constants.Server;
using Velmora.Core.Constants.Templates;
using Velmora.UI.Framework;

namespace Velmora.UI.Dialogs;

/// <summary>Leads to the pages about terms of use, privacy and licences.</summary>
public sealed class ModalInformation : HXUIModal
{
    public static ModalInformation? Show() => GlobalSceneManager.ShowModal<ModalInformation>(ModalTemplateTable.Information);

    private void OnClickButton00() => WebPage.Open(AppUrlConstants.TermsOfUse);

    private void OnClickButton01() => WebPage.Open(AppUrlConstants.PrivacyPolicy);

    private void OnClickButton02() => WebPage.Open(AppUrlConstants.LicenseInfo);
}
