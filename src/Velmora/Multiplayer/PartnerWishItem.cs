using Velmora.Data.Master;
using Velmora.Engine.UI;

namespace Velmora.Multiplayer;

/// <summary>Tells what the partner would like to do next, on pages where both have to wish the same.</summary>
public sealed class PartnerWishItem : Component
{
    /// <summary>Shown while the partner waits for an answer.</summary>
    public SceneObject? Notice { get; set; }

    public Label? Text { get; set; }

    protected override void OnFrame()
    {
        string? key = !GameManager.Instance.IsSolo && GameManager.Instance.GroupScenarioPlaybackController?.Pair.PartnerAsk is { IsOpen: true } asked
            ? KeyOf(asked.Wish)
            : null;
        Notice!.IsActive = key is not null;
        if (key is not null)
            Text!.Text = string.Format(MasterDataManager.I18N(key), PartnerName.AtStart);
    }

    private static string? KeyOf(int wish) => wish switch
    {
        CommonWish.NewGame => "WISH_NEW_GAME",
        CommonWish.ContinueAfterGameOver => "WISH_CONTINUE",
        CommonWish.SkipAfterGameOver => "WISH_SKIP",
        _ when wish >= CommonWish.Ending(0) => "WISH_ENDING",
        _ => null,
    };
}
