using Velmora.Engine.Tweens;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.UI.Framework.Motion;

namespace Velmora.UI.Framework.Widgets.Paging;

/// <summary>
/// A window of several screens, the children of "Portrait" and "Landscape", of which one is shown. What a button whose name
/// begins with "Btn" does is told by the rest: "Go" and a screen, "Url:" and an address, or a method of the window.
/// </summary>
public class DynamicUIBase : HXUIWindow
{
    private const string ButtonPrefix = "Btn";
    private const string UrlPrefix = "Url:";
    private const string GoPrefix = "Go";
    private const float FadeTime = 0.25f;

    private readonly List<CanvasGroup> screens = [];
    private readonly List<Button> buttons = [];

    /// <summary>Buttons that lead on already.</summary>
    private readonly HashSet<Button> wired = [];

    private readonly SingleFade fade = new();

    /// <summary>Holds the two containers.</summary>
    public SceneObject? Template { get; set; }

    public CanvasGroup? LastScreen { get; private set; }

    /// <summary>The screen that is shown; the template can name the first one.</summary>
    public CanvasGroup? ActualScreen { get; set; }

    public override void Init() => Remap();

    /// <summary>Collects the screens and buttons. It can be called again when there are more of them.</summary>
    public override void Remap()
    {
        ClearMapping();
        SceneObject?[] containers = [Template?.FindPath("Portrait"), Template?.FindPath("Landscape")];
        foreach (SceneObject element in FindBelow(Template))
        {
            if (element.Parent is { } parent && containers.Contains(parent))
                screens.Add(element.GetOrAddComponent<CanvasGroup>());
            else if (element.Name.StartsWith(ButtonPrefix, StringComparison.Ordinal) && element.GetComponent<Button>() is { } button)
                buttons.Add(button);
        }

        buttons.Where(wired.Add).ForEach(button => button.Click.Add(() => OnButtonClick(button)));
    }

    public void ClearMapping()
    {
        screens.Clear();
        buttons.Clear();
    }

    /// <summary>Fades the present screen out, and then the one of this name in. One that is still on its way is there at once.</summary>
    public virtual void ScreenChange(string name)
    {
        Log.Info("ScreenChange:" + name);
        if (GetScreen(name) is not { } next)
            return;

        fade.End();
        if (ActualScreen.Alive() is not { } shown)
        {
            Show();
            return;
        }

        Fade(shown, isIn: false, () =>
        {
            shown.SceneObject.IsActive = false;
            Show();
        });

        void Show()
        {
            LastScreen = ActualScreen;
            Fade(next, isIn: true, () => ActualScreen = next);
        }
    }

    public CanvasGroup? GetScreen(string name) => screens.Find(screen => screen.Name == name);

    private static IEnumerable<SceneObject> FindBelow(SceneObject? parent) =>
        parent?.Children.SelectMany(child => FindBelow(child).Prepend(child)) ?? [];

    private void OnButtonClick(Button button)
    {
        Tween.PunchScale(button.SceneObject, new(0.2f, 0.1f, 0), 0.4f);
        string action = button.Name[ButtonPrefix.Length..];
        if (action.StartsWith(UrlPrefix, StringComparison.Ordinal))
            Browser.Open(action[UrlPrefix.Length..]);
        else if (action.StartsWith(GoPrefix, StringComparison.Ordinal))
            ScreenChange(action[GoPrefix.Length..]);
        else
            CallLater(action);
    }

    private void Fade(CanvasGroup screen, bool isIn, Action onEnd)
    {
        screen.SceneObject.IsActive = true;
        screen.Alpha = isIn ? 0 : 1;
        fade.Start(SceneObject, screen.Alpha, isIn ? 1 : 0, FadeTime, alpha => screen.Alpha = alpha, onEnd);
    }
}
