using System.Collections;
using Velmora.Data.User;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;
using Velmora.UI.Framework.Managers;

namespace Velmora.Minigames;

/// <summary>Owns the interface of the scene for games outside a story: it tells the player's points and leads back to the story.</summary>
public sealed class MinigamesUIManager : SceneUIManager<MinigamesUIManager>
{
    private const float FadeSeconds = 0.8f;

    /// <summary>Dark at first: it covers the scene while it comes and goes.</summary>
    public SceneObject? FadeImg { get; set; }

    public Label? LblPoints { get; set; }

    public SceneObject? BtnBack { get; set; }

    /// <summary>There is nothing to buy here.</summary>
    public override void ShowShop(UIParameters parameters) => Log.Warning("The scene of the minigames has no shop.");

    protected override void OnStart()
    {
        base.OnStart();
        LblPoints.SetText($"{UserDataManager.Instance.UserStatus.Point}");
        StartTask(Enter());
    }

    private IEnumerator Enter()
    {
        BtnBack!.IsActive = false;
        yield return Tween.Alpha(FadeImg!, 0, FadeSeconds);
        BtnBack.IsActive = true;
    }

    private void OnBack()
    {
        BtnBack!.IsActive = false;
        StartTask(Exit());

        IEnumerator Exit()
        {
            yield return Tween.Alpha(FadeImg!, 1, FadeSeconds);
            GameManager game = GameManager.Instance;
            if (game is { LoadedPlovraData: { } story, LoadedSaveData: { } save })
                game.StartGame(story, save, game.Engine?.Manifest);
            else
                game.BackToHome();
        }
    }
}
