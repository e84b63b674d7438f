using System.Collections;
using Velmora.Data.Master;
using Velmora.Engine.UI;
using Velmora.Server;
using Velmora.Services;
using Velmora.Shop;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;

namespace Velmora.Minigames;

/// <summary>Lists the hints of a lock. They are read for nothing or bought, one after the other.</summary>
public sealed class CryptoSelectHintDialogItem : HXUIModal
{
    private const string PARAM_HINTS = "hints";
    private const string PARAM_IS_SHARED = "is_shared";
    private const string PARAM_IS_OVER = "is_over";

    private readonly List<CryptoHintBtnItem> buttons = [];
    private bool isBuying;

    /// <summary>Copied for each hint.</summary>
    public CryptoHintBtnItem? HintBtnItem { get; set; }

    public Label? Explanation { get; set; }

    /// <summary>Two players open the lock together.</summary>
    private bool IsShared => GetParameter<bool>(PARAM_IS_SHARED);

    /// <summary>The lock is open or lost, so nobody should pay for a hint any more.</summary>
    private bool IsOver => GetParameter<Func<bool>>(PARAM_IS_OVER)!();

    public static void Show(IReadOnlyList<CryptographHintData> hints, bool isShared, Func<bool> isOver) =>
        GlobalSceneManager.ShowModal<CryptoSelectHintDialogItem>(
            "Modals/CryptoSelectHintDialog", new() { [PARAM_HINTS] = hints, [PARAM_IS_SHARED] = isShared, [PARAM_IS_OVER] = isOver });

    public override void Init()
    {
        Explanation.SetText(MasterDataManager.I18N(IsShared ? "KVS11_HINT_EXPLAIN_GROUP" : "KVS11_HINT_EXPLAIN"));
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

    private static bool RequirePrice(CryptoHintBtnItem button) => ModalAssetShop.Require(button.Product!.IsForRubies, button.Product.Price);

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

        if (!button.IsLock && button.HintData.IsWished)
            GameManager.Instance.StartTask(Agree(button));
        else if (!button.IsLock)
            CryptoHintDialogItem.Show(button.HintData);
        else if (IsOver)
            SceneObject.GetComponent<DialogItem>()!.OnClickClose();
        else if (RequirePrice(button))
            GameManager.Instance.StartTask(Buy(button));
    }

    /// <summary>Whoever has the hint already lets the partner have it, too, and pays nothing.</summary>
    private IEnumerator Agree(CryptoHintBtnItem button)
    {
        isBuying = true;
        bool isAgreed = false;
        yield return GameManager.Instance.AskPartner(button.HintData.Wish, agreed => isAgreed = agreed);
        isBuying = false;
        if (isAgreed && !IsDestroyed)
            CryptoHintDialogItem.Show(button.HintData);
    }

    /// <summary>What was paid for is counted even when the dialog is gone.</summary>
    private IEnumerator Buy(CryptoHintBtnItem button)
    {
        isBuying = true;

        // Two who open a lock together want the same hint. Each pays for their own.
        bool isAgreed = !IsShared;
        if (IsShared)
            yield return GameManager.Instance.AskPartner(button.HintData.Wish, agreed => isAgreed = agreed);

        if (!isAgreed)
        {
            isBuying = false;
            yield break;
        }

        int price = button.Product!.Rubies;
        ServerLogContext.UseSituation = ServerLogContext.UseKind.Hint;
        ServerAnswer bought = ApiManager.Instance.RequestLocalPurchase(GameManager.Instance.GroupScenarioIdentity, button.Product!, 1);
        yield return GlobalSceneManager.Busily(bought, hideOtherModals: false);
        isBuying = false;
        if (bought.IsAccepted)
            ServerLogContext.CodeRubyUse += price;

        if (IsDestroyed)
            yield break;

        // Whoever asked the server has said what went wrong, unless the price had gone elsewhere meanwhile. What is not sold any more is open.
        UpdateHintBtnAll();
        if (bought.IsAccepted || !button.IsLock)
            CryptoHintDialogItem.Show(button.HintData);
        else
            RequirePrice(button);
    }
}
