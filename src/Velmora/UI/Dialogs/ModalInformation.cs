using Velmora.Core.Constants.Server;
using Velmora.Core.Constants.Templates;
using Velmora.UI.Framework;

namespace Velmora.UI.Dialogs;

/// <summary>Leads to the pages about terms of use and privacy, as far as this build has them, and to the licences.</summary>
public sealed class ModalInformation : HXUIModal
{
    public SceneObject? Terms { get; set; }

    public SceneObject? Privacy { get; set; }

    public SceneObject? Licences { get; set; }

    /// <summary>Says that the licences open outside the game.</summary>
    public SceneObject? OutsideMark { get; set; }

    private static bool HasLicencePage => AppUrlConstants.LicenseInfo.Length > 0;

    public static ModalInformation? Show() => GlobalSceneManager.ShowModal<ModalInformation>(ModalTemplateTable.Information);

    public override void Init()
    {
        Terms!.IsActive = AppUrlConstants.TermsOfUse.Length > 0;
        Privacy!.IsActive = AppUrlConstants.PrivacyPolicy.Length > 0;
        Licences!.IsActive = HasLicencePage || File.Exists(ModalLicences.TextFile);
        OutsideMark!.IsActive = HasLicencePage;
    }

    private void OnClickButton00() => WebPage.Open(AppUrlConstants.TermsOfUse);

    private void OnClickButton01() => WebPage.Open(AppUrlConstants.PrivacyPolicy);

    private void OnClickButton02()
    {
        if (HasLicencePage)
            WebPage.Open(AppUrlConstants.LicenseInfo);
        else
            ModalLicences.Show();
    }
}
