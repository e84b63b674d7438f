/*
 * Carries the number from ShowGetTicket to Init as a dialog parameter.
 */
using Velmora.Core.Constants.Templates;
using Velmora.Engine.UI;
using Velmora.UI.Framework;

namespace Velmora.Shop;

/// <summary>Tells how many tickets have come.</summary>
public sealed class ModalGetTicket : HXUIModal
{
    private const string PARAM_GET_ASSET_NUM = "GetAssetNum";

    public Label? NumText { get; set; }

    /// <summary>
    /// The way to open this dialog, since the parameter's key is private. onFinished may be null;
    /// what the dialog's callback receives is dropped.
    /// </summary>
    public static void ShowGetTicket(int ticketNum, Action? onFinished = null) => GlobalSceneManager.ShowModal<ModalGetTicket>(
        ModalTemplateTable.GetTicket, new() { [PARAM_GET_ASSET_NUM] = ticketNum }, _ => onFinished?.Invoke(), hideOtherModals: false);

    public override void Init() => NumText.SetText($"x{GetParameter<int>(PARAM_GET_ASSET_NUM)}");

    private void OnClickOk() => Close();
}
