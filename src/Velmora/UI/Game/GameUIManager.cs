using System.Collections;
using Velmora.Core.Constants.Templates;
using Velmora.Data.Master;
using Velmora.Debug;
using Velmora.Engine.Templates;
using Velmora.Engine.UI.Events;
using Velmora.Multiplayer;
using Velmora.UI.Dialogs;
using Velmora.UI.Endings;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Game.Hud;
using Velmora.UI.Game.Screens;
using Velmora.UI.Game.Text;

namespace Velmora.UI.Game;

/// <summary>
/// The interface of an episode. It owns everything that is drawn over the stage; the story reaches all of it from here.
/// </summary>
public partial class GameUIManager : SceneUIManager<GameUIManager>
{
    /// <summary>Whether the text box was last opened or hidden.</summary>
    private bool isTextBoxShown;

    /// <summary>Holds the parts of the interface, and the pages over them.</summary>
    public SceneObject? UILayer { get; set; }

    /// <summary>Hears the taps on the story.</summary>
    public TapEvent? TapEvent { get; set; }

    public GameTextDisplay? GameText { get; set; }

    public GameHudDisplay? GameUI { get; set; }

    public GameClearDisplay? GameClearUI { get; set; }

    public GameEventTimer? GameEventTimer { get; set; }

    public InGameDebugUI? InGameDebugUI { get; set; }

    public LoadingUI? Loading { get; private set; }

    public FadeScreenUI? FadeScreen { get; set; }

    /// <summary>Auto play began.</summary>
    public BoundEvent OnPlovraAccelerate { get; } = new();

    /// <summary>Auto play ended.</summary>
    public BoundEvent OnPlovraAccelerateStops { get; } = new();

    /// <summary>The story asks for no text box. The buttons go with it.</summary>
    public bool TextBoxHidden
    {
        get;
        set
        {
            field = value;
            UpdateTextBoxVisible();
        }
    } = true;

    /// <summary>The script is paused, and nothing lies over the stage.</summary>
    public bool Paused
    {
        get;
        set
        {
            field = value;
            UpdateTextBoxVisible();
        }
    }

    /// <summary>The story asks for no buttons. Between this and the text box the last word counts.</summary>
    public bool UIHidden
    {
        get;
        set
        {
            field = value;
            UpdateUIVisible();
        }
    } = true;

    public bool IsEndingListOpen => windows.Exists(static window => window is EndingListPageWindow { IsInSight: true });

    /// <summary>False while the player is in the menu, or in what was opened from there.</summary>
    public bool IsMenuEnd => !IsMenuPlayVideo && !IsActiveModal<HXUIModal>() && !IsEndingListOpen;

    /// <summary>Makes the parts that are not there yet.</summary>
    public void LoadComponents()
    {
        LoadTextBox();
        GameUI = GameUI.Alive() ?? LoadHeader();
        LoadClearScreen();
        LoadEventTimer();
        InGameDebugUI = InGameDebugUI.Alive() ?? Load<InGameDebugUI>(EngineV1TemplateTable.InGameDebugUI);
        LoadFadeScreen();
        UpdateTextBoxVisible();
    }

    /// <summary>Makes what a script needs that is previewed on its own: there is no way out of it, so there are no buttons.</summary>
    public void LoadComponentsEditor()
    {
        LoadTextBox();
        LoadEventTimer();
        LoadFadeScreen();
        UpdateTextBoxVisible();
    }

    /// <summary>Removes all parts, pages and dialogs, and forgets the choice, lock or challenge in progress.</summary>
    public void Clear()
    {
        ClearDialogs();
        UILayer?.DestroyChildren();
        windows.Clear();
        GameText = null;
        GameUI = null;
        GameClearUI = null;
        GameEventTimer = null;
        InGameDebugUI = null;
        Loading = null;
        FadeScreen = null;
        ClearStoryState();
    }

    /// <summary>Shows that files are on their way. Most chapters are here already, and its pictures would only take room.</summary>
    public LoadingUI? OpenLoading() => Loading = Loading.Alive() ?? Load<LoadingUI>(GameTemplateTable.LoadingUI);

    public void UpdateUIVisible()
    {
        if (GameUI.Alive() is { } hud)
            hud.Visible = !UIHidden;
    }

    /// <summary>Hides or shows the text box and the buttons, of which one has the last word about the buttons.</summary>
    public void Hide(bool text, bool ui, bool hasUILastWord)
    {
        TextBoxHidden = text;
        UIHidden = ui;
        if (!hasUILastWord)
            UpdateTextBoxVisible();
    }

    /// <summary>Makes a call once the player has left the menu.</summary>
    public void SetMenuEndEvent(Action onMenuEnd)
    {
        StartTask(WaitMenuEnd());

        IEnumerator WaitMenuEnd()
        {
            while (!IsMenuEnd)
                yield return null;

            onMenuEnd();
        }
    }

    /// <summary>Who has something open that cannot go by itself is told.</summary>
    public override void CallPlayerBack()
    {
        base.CallPlayerBack();
        LeaveEndingList();
        if (!GameManager.Instance.IsSolo && PartnerAway.Notice is null && (IsEndingListOpen || IsBehindDialog))
            AnnounceNotice.Show(PartnerName.Fill(MasterDataManager.I18N("PARTNER_IS_HERE")));
    }

    protected override void OnWake()
    {
        base.OnWake();
        Activate(false);
    }

    /// <summary>The story's own buttons stay in reach while the player waits for the partner.</summary>
    protected override bool BlocksCanvas(HXUIModal front) => front is not ModalWaitingScenario;

    private void LoadTextBox()
    {
        if (GameText.Alive() is not null)
            return;

        GameText = Load<GameTextDisplay>(EngineV1TemplateTable.GameTextScrollerUI);
        isTextBoxShown = true;
    }

    /// <summary>A header that says nothing of its buttons gets a bar that finds them by their names.</summary>
    private GameHudDisplay? LoadHeader()
    {
        if (UILayer is null || TemplateManager.LoadTemplate(EngineV1TemplateTable.GameHeaderUI, UILayer) is not { } header)
            return null;

        HXUIBase? unit = header.Components.OfType<HXUIBase>().FirstOrDefault(component => component is GameHudDisplay);
        if (unit is null)
        {
            unit = header.AddComponent<GameUI>();
            unit.Remap();
        }

        HXUIManager.InitialiseUI(unit, null, null);
        return unit as GameHudDisplay;
    }

    /// <summary>A game without this screen goes straight from chapter to chapter.</summary>
    private void LoadClearScreen()
    {
        if (GameClearUI.Alive() is not null || Resources.Load<Template>(EngineV1TemplateTable.GameClearUI) is null)
            return;

        GameClearUI = Load<GameClearDisplay>(EngineV1TemplateTable.GameClearUI);
        GameClearUI?.Hide();
    }

    private void LoadEventTimer()
    {
        if (GameEventTimer.Alive() is not null)
            return;

        GameEventTimer = Load<GameEventTimer>(EngineV1TemplateTable.GameEventTimer);
        GameEventTimer?.Hide();
    }

    private void LoadFadeScreen() => FadeScreen = FadeScreen.Alive() ?? Load<FadeScreenUI>(GameTemplateTable.FadeScreenUI);

    /// <summary>Makes and opens one part; none where the template is missing or holds something else.</summary>
    private T? Load<T>(string path)
        where T : class
    {
        if (UILayer is null || HXUIManager.LoadUIBase(path, UILayer) is not { } unit)
            return null;

        if (unit is not T)
            Log.Error($"{path} carries a {unit.GetType().Name}, which is no {typeof(T).Name}.");

        return unit as T;
    }

    private void UpdateTextBoxVisible()
    {
        bool isVisible = !TextBoxHidden && !Paused;
        if (GameUI.Alive() is { } hud)
            hud.Visible = isVisible;

        if (isVisible == isTextBoxShown || GameText.Alive() is not { } text)
            return;

        isTextBoxShown = isVisible;
        if (isVisible)
            text.Open();
        else
            text.Hide();
    }
}
