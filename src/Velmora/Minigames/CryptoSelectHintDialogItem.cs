using System.Collections;
using Velmora.Data.User;
using Velmora.Server;
using Velmora.Services;
using Velmora.Shop;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;
using Velmora.UI.Game;

namespace Velmora.Minigames;

/// <summary>Lists the hints of a lock. They are read for nothing or bought, one after the other.</summary>
public sealed class CryptoSelectHintDialogItem : HXUIModal
{
    private const string PARAM_HINTS = "hints";

    private readonly List<CryptoHintBtnItem> buttons = [];
    private bool isBuying;

    /// <summary>Copied for each hint.</summary>
    public CryptoHintBtnItem? HintBtnItem { get; set; }

    private static bool IsTimeUp => GameUIManager.Instance.GameEventTimer.Alive()?.Timer is { IsStopped: true };

    public static void Show(IReadOnlyList<CryptographHintData> hints) =>
        GlobalSceneManager.ShowModal<CryptoSelectHintDialogItem>("Modals/CryptoSelectHintDialog", new() { [PARAM_HINTS] = hints });

    public override void Init()
    {
        SceneObject template = HintBtnItem!.SceneObject;
        foreach (CryptographHintData hint in GetParameter<IReadOnlyList<CryptographHintData>>(PARAM_HINTS)!)
        {
            CryptoHintBtnItem button = template.Clone(template.Parent).GetComponent<CryptoHintBtnItem>()!;
            button.SceneObject.IsActive = true;
            button.SetParam(hint, isEnable: false);
            button.BtnHint!.Click.Add(() => OnClickHint(button));
            buttons.Add(button);
        }

        template.IsActive = false;
        UpdateHintBtnAll();
    }

    private static bool CanPay(CryptoHintBtnItem button) => UserDataManager.Instance.UserStatus.Ruby >= button.Product!.Rubies;

    private static void ShowShop() => GlobalSceneManager.ShowShop(ModalAssetShop.Open(isRuby: true, isNotEnough: true), showHeader: false);

    /// <summary>Only the first of those that have to be bought is for sale.</summary>
    private void UpdateHintBtnAll()
    {
        bool isEnable = true;
        foreach (CryptoHintBtnItem button in buttons)
        {
            button.SetParam(button.HintData, isEnable);
            isEnable &= !button.IsLock;
        }

        ServerLogContext.IsHint1 = IsOpen(0);
        ServerLogContext.IsHint2 = IsOpen(1);
        ServerLogContext.IsHint3 = IsOpen(2);

        int IsOpen(int hint) => buttons.ElementAtOrDefault(hint) is { IsLock: true } ? 0 : 1;
    }

    private void OnClickHint(CryptoHintBtnItem button)
    {
        if (isBuying || ApiManager.HasUnknownPrice(button.HintData.HintKey, button.Product))
            return;

        if (!button.IsLock)
            CryptoHintDialogItem.Show(button.HintData);
        else if (IsTimeUp)
            SceneObject.GetComponent<DialogItem>()!.OnClickClose();
        else if (!CanPay(button))
            ShowShop();
        else
            GameManager.Instance.StartTask(Buy(button));
    }

    /// <summary>What was paid for is counted even when the dialog is gone.</summary>
    private IEnumerator Buy(CryptoHintBtnItem button)
    {
        int price = button.Product!.Rubies;
        isBuying = true;
        ServerLogContext.UseSituation = ServerLogContext.UseKind.Hint;
        HXUIModal? loading = GlobalSceneManager.ShowLoading(hideOtherModals: false);
        ServerAnswer bought = ApiManager.Instance.RequestLocalPurchase(GameManager.Instance.GroupScenarioIdentity, button.Product!, 1);
        yield return bought;
        isBuying = false;
        loading.Alive()?.Hide();
        if (bought.IsAccepted)
            ServerLogContext.CodeRubyUse += price;

        if (IsDestroyed)
            yield break;

        // Whoever asked the server has said what went wrong, unless the rubies had gone elsewhere meanwhile.
        UpdateHintBtnAll();
        if (bought.IsAccepted)
            CryptoHintDialogItem.Show(button.HintData);
        else if (!CanPay(button))
            ShowShop();
    }
}
