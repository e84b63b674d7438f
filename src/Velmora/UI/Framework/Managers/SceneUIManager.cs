using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.UI.Framework.Motion;
using Velmora.UI.Framework.Widgets;

namespace Velmora.UI.Framework.Managers;

/// <summary>
/// Owns the interface of a scene: its canvas and the camera that draws it, and above them the dialogs and banners, which that
/// camera's effects don't reach. Outside an episode it is the <see cref="UIManager"/>.
/// </summary>
public abstract partial class SceneUIManager<TSelf> : SingletonComponent<TSelf>, GlobalSceneManager.ModalInterface
    where TSelf : SceneUIManager<TSelf>
{
    private readonly SingleFade canvasFade = new();

    /// <summary>Draws the canvas. A <see cref="ModalBackdrop"/> on it dims the scene behind dialogs.</summary>
    public Camera? UICamera { get; set; }

    /// <summary>The canvas of the scene, without the dialogs.</summary>
    public CanvasGroup? MainCanvas { get; set; }

    /// <summary>Seconds that <see cref="FadeCanvas"/> takes.</summary>
    public float FadeCanvasInterval { get; set; } = 0.25f;

    /// <summary>Switches the whole interface on or off.</summary>
    public void Activate(bool isOn)
    {
        if (UICamera is not null)
            UICamera.Enabled = isOn;

        EnableModal(isOn);
        EnableAnnounce(isOn);
        SetCanvasInput(isOn);
    }

    /// <summary>
    /// Fades the canvas in or out, from the far end on. Where it is there already nothing happens, and nobody is called.
    /// </summary>
    public void FadeCanvas(bool isIn, Action? onComplete = null)
    {
        canvasFade.End();
        if (MainCanvas is not { } canvas || (isIn ? canvas.Alpha >= 1 : canvas.Alpha <= 0))
            return;

        (float from, float to) = isIn ? (0, 1) : (1, 0);
        canvasFade.Start(SceneObject, from, to, FadeCanvasInterval, alpha => canvas.Alpha = alpha, onComplete);
    }

    /// <summary>Shows or hides the canvas at once.</summary>
    public void FadeCanvasDirectly(bool isShown)
    {
        canvasFade.End();
        if (MainCanvas is not null)
            MainCanvas.Alpha = isShown ? 1 : 0;
    }

    protected override void OnWake()
    {
        modals = new ModalTable(FollowFrontModal);
        if (AnnounceLayer is not null)
            announcements = new AnnounceQueue(AnnounceLayer);
    }

    protected override void OnStart()
    {
        CanvasScalerAdjustItem.Adjust(SceneObject);
        GlobalSceneManager.RegisterModalInterface(this);
    }

    private void SetCanvasInput(bool isOn)
    {
        if (MainCanvas is not null)
            MainCanvas.TakesInput = isOn;
    }
}
