using Velmora.Core.Constants.Templates;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Widgets;

namespace Velmora.UI.Game.Hud;

/// <summary>
/// Explains a control of the episode's interface: everything else goes dim, a balloon shows for some seconds, and the dialog
/// goes by itself. Its template repeats the controls that it can point at.
/// </summary>
public sealed class ModalBalloonHelp : HXUIModal
{
    public const string PARAM_HELPTYPE = "helptype";

    /// <summary>Seconds before anything shows.</summary>
    public const string PARAM_STARTDELAY = "startdelay";

    public const string HELPTYPE_PAUSESTOP = "pausestop";
    public const string HELPTYPE_PRESENT = "present";

    private const float FadeTime = 0.25f;

    private BalloonHelp? balloon;
    private CanvasGroup? background;
    private ModalState state;

    private enum ModalState
    {
        None,
        FadeIn,
        Running,
        FadeOut,
    }

    public static ModalBalloonHelp? Show(string helpType, float startDelay) => GlobalSceneManager.ShowModal<ModalBalloonHelp>(
        ModalTemplateTable.BalloonHelp,
        new() { [PARAM_HELPTYPE] = helpType, [PARAM_STARTDELAY] = startDelay },
        hideOtherModals: false);

    public override void Init()
    {
        (int number, string anchor) = GetParameter<string>(PARAM_HELPTYPE) switch
        {
            HELPTYPE_PAUSESTOP => (1, "GamePlayerBottons"),
            HELPTYPE_PRESENT => (2, "MenuButton"),
            _ => (0, ""),
        };
        balloon = SceneObject.Find(anchor)?.GetComponentBelow<BalloonHelp>(includeInactive: true);
        background = SceneObject.Child<CanvasGroup>("bg");
        if (balloon is null)
        {
            Hide();
            return;
        }

        state = ModalState.FadeIn;
        FadeBackground(0, 1, GetParameter<float>(PARAM_STARTDELAY), ShowBalloon);

        void ShowBalloon()
        {
            state = ModalState.Running;
            balloon.StartBalloon(number, 0);
            if (balloon.SceneObject.Parent?.GetComponent<Image>() is { } marked)
                marked.Enabled = true;
        }
    }

    /// <summary>Ends the balloon's time; the dialog fades out.</summary>
    public void EndBallon() => balloon?.EndBallon();

    /// <summary>Hides the balloon alone; the rest stays for as long as it would have shown.</summary>
    public void HideBallon() => balloon?.HideBallon();

    /// <summary>Takes all of it away at once.</summary>
    public void KillBallon()
    {
        if (state is not ModalState.None && !IsClosing)
            Hide();
    }

    /// <summary>Another dialog came up: what was explained is out of sight.</summary>
    public override void OnCovered() => KillBallon();

    protected override void OnFrame()
    {
        if (state is not ModalState.Running || balloon!.GetState() is not BalloonHelp.BalloonState.None)
            return;

        state = ModalState.FadeOut;
        FadeBackground(1, 0, 0, Hide);
    }

    private void FadeBackground(float from, float to, float delay, Action onEnd) => Tween.Value(
        SceneObject,
        from,
        to,
        FadeTime,
        alpha =>
        {
            if (background is not null)
                background.Alpha = alpha;
        },
        onEnd,
        delay: delay);
}
