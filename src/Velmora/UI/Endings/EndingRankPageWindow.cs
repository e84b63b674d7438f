using System.Collections;
using Velmora.Audio;
using Velmora.Data.Master;
using Velmora.Data.Master.Products;
using Velmora.Data.User;
using Velmora.Data.User.Answers;
using Velmora.Engine.Tasks;
using Velmora.Engine.UI;
using Velmora.Server;
using Velmora.Server.Answers;
using Velmora.Server.Transport;
using Velmora.Shop;
using Velmora.UI.Framework;
using Velmora.UI.Game.Menu;

namespace Velmora.UI.Endings;

/// <summary>The last page of a story: which ending the player has come to, and whose work the story stands on.</summary>
public sealed class EndingRankPageWindow : HXUIWindow
{
    public const string PARAM_ENDING_ID = "ending_id";

    /// <summary>What the last chapter has brought.</summary>
    public const string PARAM_BONUS = "bonus";

    /// <summary>Seconds before there is a way on.</summary>
    private const float QuietTime = 2;

    private bool isWaiting;

    /// <summary>Marks the true ending.</summary>
    public SceneObject? TrueEnd { get; set; }

    /// <summary>Stands above the title of any other.</summary>
    public SceneObject? AlternateEnd { get; set; }

    public Image? Picture { get; set; }

    public Label? Title { get; set; }

    public Label? Detail { get; set; }

    public Label? Credits { get; set; }

    public FrameAssetNumber? Bonus { get; set; }

    /// <summary>The button that leads on, and the one for the menu.</summary>
    public SceneObject? Ways { get; set; }

    public override void Open()
    {
        base.Open();
        isWaiting = false;
        TrueEnd!.IsActive = AlternateEnd!.IsActive = Ways!.IsActive = Bonus!.SceneObject.IsActive = false;
        Title.SetText("");
        Detail.SetText("");
        Credits.SetText(GameManager.Instance.Engine?.Manifest?.Credits ?? "");
    }

    public override void ExecuteAfterOneFrame() => StartTask(Load());

    /// <summary>Without an answer the picture has to do, and the way on is there.</summary>
    private IEnumerator Load()
    {
        ApiManager server = ApiManager.Instance;
        UserScenarioSaveData play = GameManager.Instance.LoadedScenarioSaveData;
        if (UserDataManager.Instance.PlayerData is null || !NetworkManager.IsServerLeft)
            yield return PageRequest.Wait(server.RequestGetPlayerData(play));

        ServerAnswer<EndingListResponse?> list = server.RequestGetEndingList(UserDataManager.Instance.PlayerData?.PlayerId ?? 0, play);
        yield return PageRequest.Wait(list);

        int reached = GetParameter<int>(PARAM_ENDING_ID);
        if (EndingPicture.Load(reached) is { } picture)
            Picture!.Sprite = picture;

        Show(list.Value?.Endings.Find(ending => ending.EndingId == reached));
        InterfaceSound.Play("Reward");
        if (GetParameter<ClearBonus>(PARAM_BONUS) is { AssetNum: > 0 } bonus)
        {
            Bonus!.SetRubyFlag(bonus.AssetGroupId == ShopProductData.Rubies);
            Bonus.TextAssetNum.SetText($"+{bonus.AssetNum}");
            Bonus.SceneObject.IsActive = true;
        }

        // Whoever still turns pages must not turn this one unseen.
        yield return Wait.Seconds(QuietTime);
        Ways!.IsActive = isWaiting = true;
    }

    /// <summary>Says which ending it is. Not every story names any.</summary>
    private void Show(EndingListResponse.Ending? ending)
    {
        bool isTrue = ending?.EndingType == EndingListResponse.TrueEnding;
        TrueEnd!.IsActive = isTrue;
        AlternateEnd!.IsActive = ending is not null && !isTrue;
        Title.SetText(MasterDataManager.I18N(ending is null ? "ENDING_UNNAMED" : ending.TitleKey ?? ""));
        Detail.SetText(MasterDataManager.I18N(ending?.DetailKey ?? ""));
    }

    private void OnClickContinue()
    {
        if (!isWaiting)
            return;

        isWaiting = false;
        Hide();
    }

    private void OnClickMenu() => ModalCommonMenu.Show();
}
