using Velmora.Audio;
using Velmora.Core.Constants;
using Velmora.Core.Constants.Templates;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;

namespace Velmora.UI.Framework.Managers;

/// <summary>
/// The interface of a scene outside an episode: a screen, over it the windows that the player goes through and back, their
/// bars, and the dialogs.
/// </summary>
public sealed class UIManager : SceneUIManager<UIManager>
{
    /// <summary>For the page of a character.</summary>
    public const string PARAM_CHARACTER_ID = "character_id";

    // Everything that was ever shown is kept for the next time.
    private readonly OrderedDictionary<string, HXUIBase> screens = [];
    private readonly OrderedDictionary<string, HXUIBase> windows = [];
    private readonly OrderedDictionary<string, HXUIBase> headers = [];
    private readonly OrderedDictionary<string, HXUIBase> footers = [];
    private readonly Stack<WindowHistoryEntry> history = [];
    private string? currentScreenPath;

    /// <summary>Holds the picture behind everything.</summary>
    public SceneObject? Background { get; set; }

    public SceneObject? HeaderLayer { get; set; }

    public SceneObject? FooterLayer { get; set; }

    public SceneObject? ScreenLayer { get; set; }

    public SceneObject? WindowLayer { get; set; }

    /// <summary>The template that the scene begins with, below Screens/.</summary>
    public string StartScreenName { get; set; } = "";

    /// <summary>Empties all layers when the scene begins: what lies in them was only there to draw the scene.</summary>
    public bool ClearInterfaces { get; set; }

    /// <summary>Shows a screen and closes all windows over it.</summary>
    public static void ChangeScreen(string path, UIParameters? parameters = null, Action<UIParameters>? onResult = null)
    {
        if (!Load(Instance.screens, path, Instance.ScreenLayer))
            return;

        CloseAllWindows();
        ShowOnly(Instance.screens, path, parameters, onResult);
        Instance.currentScreenPath = path;
    }

    /// <summary>Shows a window over the screen, from which the player can go back to what was before.</summary>
    public static void ChangeWindow(string path, UIParameters? parameters = null, Action<UIParameters>? onResult = null)
    {
        if (!Load(Instance.windows, path, Instance.WindowLayer))
            return;

        EnableScreen(false);
        if (!Instance.history.TryPeek(out WindowHistoryEntry? shown) || shown.Path != path)
            Instance.history.Push(new WindowHistoryEntry(path, parameters));

        ShowOnly(Instance.windows, path, parameters, onResult);
    }

    /// <summary>Goes back to the window before, or to the screen.</summary>
    public static void OnBackWindow()
    {
        Stack<WindowHistoryEntry> history = Instance.history;
        if (!history.TryPop(out _))
            return;

        if (history.TryPop(out WindowHistoryEntry? before))
            ChangeWindow(before.Path, before.Parameters);
        else if (Instance.currentScreenPath is { } screen)
            ChangeScreen(screen);
        else
            CloseAllWindows();
    }

    /// <summary>Forgets the window shown last, so that the next step back leads past it.</summary>
    public static void RemoveHistory() => Instance.history.TryPop(out _);

    public static void CloseAllWindows()
    {
        EnableScreen(true);
        Instance.history.Clear();
        HideAll(Instance.windows);
    }

    public static void EnableScreen(bool isOn) => Instance.ScreenLayer?.GetOrAddComponent<CanvasGroup>().SetVisible(isOn);

    public static HXUIBase? FindScreen(string path) => Instance.screens.GetValueOrDefault(path);

    public static HXUIBase? FindWindow(string path) => Instance.windows.GetValueOrDefault(path);

    public static HXUIBase? GetActiveScreen() => FindActive(Instance.screens);

    public static HXUIBase? GetActiveWindow() => FindActive(Instance.windows);

    public static HXUIBase? GetActiveFooter() => FindActive(Instance.footers);

    /// <summary>Removes everything that was ever shown, dialogs and banners too. The way back stays.</summary>
    public static void ClearAllItem()
    {
        UIManager ui = Instance;
        Clear(ui.screens, ui.ScreenLayer);
        Clear(ui.windows, ui.WindowLayer);
        Clear(ui.headers, ui.HeaderLayer);
        Clear(ui.footers, ui.FooterLayer);
        ui.ClearDialogs();

        static void Clear(OrderedDictionary<string, HXUIBase> units, SceneObject? layer)
        {
            layer?.DestroyChildren();
            units.Clear();
        }
    }

    /// <summary>Celebrates a heart that is a gift; the call comes when the player has seen it.</summary>
    public static void ShowGiftHeartAnim(Action? onDone) => ShowModal(ModalTemplateTable.HeartPrize, onResult: _ => onDone?.Invoke());

    /// <summary>Tickets that are a gift need no celebration outside a story: what follows comes at once.</summary>
    public static void ShowGiftTicketAnim(Action? onDone) => onDone?.Invoke();

    public static void OpenCharacterPage(int characterId) =>
        ChangeWindow(PageTemplateTable.CharacterPage, new() { [PARAM_CHARACTER_ID] = characterId });

    /// <summary>Shows the bar made from a template, alone; templates of one name share it.</summary>
    public static void ChangeHeader(SceneObject template) => ChangeBar(Instance.headers, template, Instance.HeaderLayer);

    /// <inheritdoc cref="ChangeHeader"/>
    public static void ChangeFooter(SceneObject template) => ChangeBar(Instance.footers, template, Instance.FooterLayer);

    public static void HideHeaders() => HideAll(Instance.headers);

    public static void HideFooters() => HideAll(Instance.footers);

    /// <summary>Lets the whole scene vanish softly, and switches it off before the call.</summary>
    public void Leave(Action onGone)
    {
        CanvasGroup everything = SceneObject.GetOrAddComponent<CanvasGroup>();
        everything.Interactable = false;

        // What was never shown need not vanish.
        float seconds = Background is { IsActive: false } ? 0 : FadeCanvasInterval;
        GlobalSceneManager.CloseCurtain(
            onClosed => Tween.Value(SceneObject, everything.Alpha, 0, seconds, alpha => everything.Alpha = alpha, onClosed, ease: Ease.OutQuad),
            SwitchOff);

        void SwitchOff()
        {
            Activate(false);
            onGone();
        }
    }

    /// <summary>Tells the open windows that they are in front again.</summary>
    public void ResumeActiveWindow()
    {
        foreach (HXUIBase window in windows.Values.Where(IsShown).ToArray())
            window.Resume();
    }

    protected override void OnWake()
    {
        base.OnWake();
        if (ClearInterfaces)
            ClearAllItem();

        // A scene that was started on its own brings the long-lived managers in; they begin with a scene of their choice.
        if (GlobalSceneManager.FindInstance() is null)
            Scenes.Load(SceneNames.Global);

        // Where the scenery comes later, or never, the theme comes with it.
        if (Background is not { IsActive: false })
            BgmController.PlayBgmOutGame();
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (StartScreenName.Length == 0)
            Log.Error("UIManager.Start m_startScreenName empty");
        else
            ChangeScreen(ScreenTemplatePaths.Folder + StartScreenName);
    }

    private static bool IsShown(HXUIBase unit) => unit.SceneObject.IsActive;

    private static HXUIBase? FindActive(OrderedDictionary<string, HXUIBase> units) => units.Values.FirstOrDefault(IsShown);

    /// <summary>Makes a unit on its first use; false when there is no such template.</summary>
    private static bool Load(OrderedDictionary<string, HXUIBase> units, string path, SceneObject? layer)
    {
        if (!units.ContainsKey(path) && layer is not null && HXUIManager.LoadUIBase(path, layer, initialize: false) is { } unit)
            units.Add(path, unit);

        return units.ContainsKey(path);
    }

    private static void ChangeBar(OrderedDictionary<string, HXUIBase> bars, SceneObject template, SceneObject? layer)
    {
        if (!bars.ContainsKey(template.Name) && layer is not null && HXUIManager.LoadUIBase(template, layer, initialize: false) is { } bar)
            bars.Add(template.Name, bar);

        ShowOnly(bars, template.Name, null, null);
    }

    /// <summary>Opens one unit and hides the others. Their callbacks may load more of them meanwhile.</summary>
    private static void ShowOnly(
        OrderedDictionary<string, HXUIBase> units, string key, UIParameters? parameters, Action<UIParameters>? onResult)
    {
        foreach ((string each, HXUIBase unit) in units.ToArray())
        {
            if (each == key)
                HXUIManager.InitialiseUI(unit, parameters, onResult);
            else if (IsShown(unit))
                unit.Hide();
        }
    }

    private static void HideAll(OrderedDictionary<string, HXUIBase> units)
    {
        foreach (HXUIBase unit in units.Values.Where(IsShown).ToArray())
            unit.Hide();
    }

    private sealed record WindowHistoryEntry(string Path, UIParameters? Parameters);
}
