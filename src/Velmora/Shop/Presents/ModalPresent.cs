using System.Collections;
using Velmora.Core.Constants.Templates;
using Velmora.Data.Master;
using Velmora.Data.Master.Products;
using Velmora.Data.User;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms.Values;
using Velmora.Server;
using Velmora.Services;
using Velmora.UI.Framework;

namespace Velmora.Shop.Presents;

/// <summary>Gives the partner rubies or tickets out of what the player has.</summary>
public sealed class ModalPresent : HXUIModal
{
    /// <summary>What is given, "ruby" or "ticket".</summary>
    private const string PARAM_TAB = "tab";

    /// <summary>How many of each kind are to be given; a tab remembers its number.</summary>
    private int rubies = 10;

    private int tickets = 1;

    public Label? Title { get; set; }

    public Toggle? TabRuby { get; set; }

    public Toggle? TabTicket { get; set; }

    public AssetInfo? AssetInfo { get; set; }

    public PresentPickerItem? Picker { get; set; }

    public Button? BtnSend { get; set; }

    /// <summary>What the player chooses the present with; it makes room for the picture of one that has left.</summary>
    public List<SceneObject> Choice { get; set; } = [];

    public SceneObject? PresentComplete { get; set; }

    /// <summary>What has left.</summary>
    public FrameAssetNumber? Gift { get; set; }

    public Label? Message { get; set; }

    /// <summary>Nobody is called away before the partner has heard of the present.</summary>
    private bool IsSending { get; set => GivesWay = !(field = value); }

    private bool IsRuby => TabRuby!.IsChecked;

    private int Owned => UserDataManager.Instance.UserStatus?.Balance(IsRuby) ?? 0;

    public static void Show(bool isRuby) =>
        GlobalSceneManager.ShowModal<ModalPresent>(ModalTemplateTable.Present, new() { [PARAM_TAB] = isRuby ? "ruby" : "ticket" });

    public override void Init()
    {
        Title!.Text = string.Format(MasterDataManager.I18N("PRESENT_TITLE"), PartnerName.Current);
        (GetParameter<string>(PARAM_TAB) == "ticket" ? TabTicket : TabRuby)!.IsChecked = true;
    }

    /// <summary>Nobody can give what they don't have.</summary>
    protected override void OnFrame() => BtnSend!.Interactable = !IsSending && Owned >= Picker!.Value;

    private void OnTab(bool isChosen)
    {
        if (!isChosen)
            return;

        AssetInfo!.SetRubyFlag(IsRuby);
        Picker!.Value = IsRuby ? rubies : tickets;
        ServerLogSender.SendMenuSelect(IsRuby ? ServerLogSender.SelectKind.PrensentRuby : ServerLogSender.SelectKind.PrensentTicket);
    }

    private void OnPicked()
    {
        if (IsRuby)
            rubies = Picker!.Value;
        else
            tickets = Picker!.Value;
    }

    private void OnClickSend()
    {
        if (!IsSending)
            GameManager.Instance.StartTask(Send(new PresentAsset(IsRuby ? ShopProductData.Rubies : ShopProductData.Tickets, Picker!.Value)));
    }

    private void OnClickCancel() => Close();

    /// <summary>The partner hears of it when the server has moved it, and not before, also when the dialog is gone by then.</summary>
    private IEnumerator Send(PresentAsset present)
    {
        if (GroupScenarioManager.Instance.Client is not { IsRoomReady: true, LocalPlayer: { } own })
        {
            GlobalSceneManager.ShowMessageModal(string.Format(MasterDataManager.I18N("PRESENT_NOBODY"), PartnerName.AtStart), "", null);
            yield break;
        }

        IsSending = true;
        ServerAnswer answer = ApiManager.Instance.RequestPresentAsset(
            GroupScenarioManager.Instance.GetPartnerNickname(),
            MasterDataManager.GetPlovraMasterData(AppUtility.GetPackageName())?.PlovraId ?? 0,
            present.AssetGroupId,
            present.Count);
        yield return GlobalSceneManager.Busily(answer, hideOtherModals: false);
        IsSending = false;
        if (!answer.IsAccepted)
            yield break;

        own.PresentAsset.Set(present);
        if (!IsDestroyed)
            ShowComplete(present);
    }

    private void ShowComplete(PresentAsset present)
    {
        Gift!.SetRubyFlag(present.AssetGroupId == ShopProductData.Rubies);
        Gift.SetAssetNum(present.Count);
        Message!.Text = string.Format(MasterDataManager.I18N("KVS17_PRESENT_COMPLETE"), PartnerName.Current);
        Choice.ForEach(part => part.IsActive = false);
        PresentComplete!.IsActive = true;
    }
}
