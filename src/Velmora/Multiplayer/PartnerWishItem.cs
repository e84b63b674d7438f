using Velmora.Data.Master;
using Velmora.Engine.UI;

namespace Velmora.Multiplayer;

/// <summary>Tells what the partner would like to do next, on pages where both have to wish the same.</summary>
public sealed class PartnerWishItem : Component
{
    /// <summary>Shown while the partner waits for an answer.</summary>
    public SceneObject? Notice { get; set; }

    public Label? Text { get; set; }

    /// <summary>The page says itself which hint the partner would like.</summary>
    public bool LeavesOutHints { get; set; }

    /// <summary>The partner's wish in words; none while there is none that pages tell of.</summary>
    public static string? Wish => GameManager.Instance.PartnerWish is { } wish && KeyOf(wish) is { } key
        ? PartnerName.Fill(MasterDataManager.I18N(key))
        : null;

    protected override void OnFrame()
    {
        string? wish = LeavesOutHints && CommonWish.IsHint(GameManager.Instance.PartnerWish) ? null : Wish;
        Notice!.IsActive = wish is not null;
        Text.SetText(wish ?? "");
    }

    private static string? KeyOf(int wish) => wish switch
    {
        CommonWish.NewGame => "WISH_NEW_GAME",
        CommonWish.ReadOn => "WISH_READ_ON",
        CommonWish.ContinueAfterGameOver => "WISH_CONTINUE",
        CommonWish.SkipAfterGameOver => "WISH_SKIP",
        CommonWish.GiveUpAfterGameOver => "WISH_GIVE_UP",
        _ when CommonWish.IsHint(wish) => "WISH_HINT",
        _ when CommonWish.EndingOf(wish) is not null => "WISH_ENDING",
        _ => null,
    };
}
