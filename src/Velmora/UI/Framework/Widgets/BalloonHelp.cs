using Velmora.Data.Master;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;

namespace Velmora.UI.Framework.Widgets;

/// <summary>
/// A balloon that points at a control and explains it: after a delay it shows for some seconds. Its template holds a picture
/// for each thing that it can explain.
/// </summary>
public sealed class BalloonHelp : Component
{
    private const float DisplayTime = 3;

    private static readonly Dictionary<int, (string Icon, string TextKey)> Helps = new()
    {
        [1] = ("pause_stop", "KVS08_A12_BALLOONHELP"),
        [2] = ("present", "KVS17_L01B_BALLOONHELP"),
    };

    private SceneObject? frame;
    private float delay;
    private float timeLeft;
    private bool isInitialized;
    private BalloonState state;

    public enum BalloonState
    {
        None = 0,
        WaitDeLay = 1,
        Running = 2,
    }

    public BalloonState GetState() => state;

    /// <summary>Hides the balloon until it is started. Only the first call counts.</summary>
    public void Init()
    {
        if (isInitialized)
            return;

        isInitialized = true;
        frame = SceneObject.Find("BalloonFrame");
        End();
    }

    /// <summary>Explains one thing, by its number; an unknown one has no picture and no text.</summary>
    public void StartBalloon(int helpType, float startDelay)
    {
        Init();
        (string icon, string textKey) = Helps.GetValueOrDefault(helpType, ("", ""));
        Sprite? picture = SceneObject.Child<Image>(icon)?.Sprite;
        if (SceneObject.Child<Image>("BalloonIcon") is { } image)
            image.Sprite = picture;

        SceneObject.Child<Label>("BalloonText").SetText(MasterDataManager.I18N(textKey));
        delay = startDelay;
        timeLeft = DisplayTime;
        state = BalloonState.WaitDeLay;
        HideBallon();
        SceneObject.IsActive = true;
    }

    /// <summary>Ends the time that the balloon has.</summary>
    public void EndBallon() => timeLeft = 0;

    /// <summary>Hides the balloon; its time runs on.</summary>
    public void HideBallon() => ShowFrame(false);

    protected override void OnStart() => Init();

    protected override void OnFrame()
    {
        if (state is BalloonState.WaitDeLay && (delay -= Clock.DeltaTime) <= 0)
        {
            ShowFrame(true);
            state = BalloonState.Running;
        }
        else if (state is BalloonState.Running && (timeLeft -= Clock.DeltaTime) <= 0)
        {
            End();
        }
    }

    private void End()
    {
        ShowFrame(false);
        SceneObject.IsActive = false;
        state = BalloonState.None;
    }

    private void ShowFrame(bool isShown)
    {
        if (frame is not null)
            frame.IsActive = isShown;
    }
}
