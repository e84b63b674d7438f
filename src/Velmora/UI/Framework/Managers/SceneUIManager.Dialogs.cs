using Velmora.Core.Constants.Templates;
using Velmora.Engine.UI;
using Velmora.UI.Dialogs;

namespace Velmora.UI.Framework.Managers;

// Dialogs and banners.
public abstract partial class SceneUIManager<TSelf>
{
    private ModalTable modals = null!;
    private AnnounceQueue? announcements;

    /// <summary>Holds the dialogs; it stands on a canvas of its own.</summary>
    public SceneObject? ModalLayer { get; set; }

    /// <summary>Holds the banners; it stands on a canvas of its own.</summary>
    public SceneObject? AnnounceLayer { get; set; }

    /// <inheritdoc cref="GlobalSceneManager.ModalInterface.IsBehindDialog"/>
    public bool IsBehindDialog => modals.IsOverScene;

    /// <inheritdoc cref="GlobalSceneManager.ModalInterface.IsAnswering"/>
    public bool IsAnswering => modals.All<HXUIModal>().Any(modal => modal.IsAnswering);

    /// <summary>Shows a dialog that exists already.</summary>
    public static HXUIModal ShowModal(HXUIModal modal, UIParameters? parameters = null, Action<UIParameters>? onResult = null)
    {
        Instance.modals.Show(modal, parameters, onResult);
        return modal;
    }

    /// <summary>Shows a dialog from its template; none when there is no such template.</summary>
    public static HXUIModal? ShowModal(
        string path, UIParameters? parameters = null, Action<UIParameters>? onResult = null, bool hideOtherModals = true) =>
        ShowModal<HXUIModal>(path, parameters, onResult, hideOtherModals);

    /// <summary>The same for a dialog of a type, which is added to the template's first object if that has none.</summary>
    public static T? ShowModal<T>(
        string path, UIParameters? parameters = null, Action<UIParameters>? onResult = null, bool hideOtherModals = true)
        where T : HXUIModal, new()
    {
        T? modal = HXUIManager.LoadUIBase<T>(path, Instance.ModalLayer, initialize: false);
        if (modal is null)
            return null;

        modal.HideOtherModals = hideOtherModals;
        ShowModal(modal, parameters, onResult);
        return modal;
    }

    /// <summary>Closes all dialogs at once, unless something forbids it for now.</summary>
    public static void CloseAllModals() => Instance.modals.CloseAll(Instance.ModalLayer);

    /// <summary>True while such a dialog is open, if only behind another one.</summary>
    public static bool IsShowModal<T>()
        where T : HXUIModal => Instance.modals.All<T>().Any();

    /// <summary>True while such a dialog is to be seen.</summary>
    public static bool IsActiveModal<T>()
        where T : HXUIModal => Instance.modals.All<T>().Any(modal => modal.IsInSight);

    public static void EnableModal(bool isOn) => Instance.ModalLayer?.GetOrAddComponent<CanvasGroup>().SetVisible(isOn);

    /// <inheritdoc cref="AnnounceQueue.Show(string, UIParameters?, Action{UIParameters}?)"/>
    public static HXUIAnnounce? ShowAnnounce(string path, UIParameters? parameters = null, Action<UIParameters>? onResult = null) =>
        Instance.announcements?.Show(path, parameters, onResult);

    /// <inheritdoc cref="AnnounceQueue.Show(string, UIParameters?, Action{UIParameters}?)"/>
    public static T? ShowAnnounce<T>(string path, UIParameters? parameters = null, Action<UIParameters>? onResult = null)
        where T : HXUIAnnounce, new() => Instance.announcements?.Show<T>(path, parameters, onResult);

    /// <summary>The same for a banner that exists already.</summary>
    public static HXUIAnnounce ShowAnnounce(HXUIAnnounce banner, UIParameters? parameters = null, Action<UIParameters>? onResult = null)
    {
        Instance.announcements?.Show(banner, parameters, onResult);
        return banner;
    }

    public static void CloseAllAnnounces() => Instance.announcements?.CloseAll();

    public static void EnableAnnounce(bool isOn) => Instance.announcements?.Enable(isOn);

    T? GlobalSceneManager.ModalInterface.ShowModal<T>(
        string path, UIParameters? parameters, Action<UIParameters>? onClosed, bool hideOtherModals)
        where T : class => ShowModal<T>(path, parameters, onClosed, hideOtherModals);

    T? GlobalSceneManager.ModalInterface.ShowAnnounce<T>(string path, UIParameters? parameters, Action<UIParameters>? onClosed)
        where T : class => ShowAnnounce<T>(path, parameters, onClosed);

    bool GlobalSceneManager.ModalInterface.IsShowModal<T>() => IsShowModal<T>();

    bool GlobalSceneManager.ModalInterface.IsActiveModal<T>() => IsActiveModal<T>();

    /// <inheritdoc cref="GlobalSceneManager.ModalInterface.CallPlayerBack"/>
    public virtual void CallPlayerBack() => modals.GiveWay();

    public virtual void ShowShop(UIParameters parameters) => ShowModal(ModalTemplateTable.AssetShop, parameters);

    /// <summary>Shows that the game is busy, until the caller hides it.</summary>
    public HXUIModal? ShowLoading(bool hideOtherModals = true, HXUIManager.LoadingKind kind = HXUIManager.LoadingKind.Normal) =>
        ShowModal<ModalLoading>(
            kind is HXUIManager.LoadingKind.Normal ? ModalTemplateTable.Loading : ModalTemplateTable.LoadingType2,
            [],
            hideOtherModals: hideOtherModals);

    /// <summary>Dims or blurs what lies behind the dialogs.</summary>
    public void SwitchUIState(HXUIBase.OverlayMode mode) => UICamera?.SceneObject.GetComponent<ModalBackdrop>()?.Show(mode);

    /// <summary>Drops all dialogs and banners without a word.</summary>
    protected void ClearDialogs()
    {
        modals.Clear(ModalLayer);
        announcements?.Clear();
    }

    /// <summary>Whether the canvas gets no input while this dialog is in front.</summary>
    protected virtual bool BlocksCanvas(HXUIModal front) => true;

    private void FollowFrontModal()
    {
        SwitchUIState(modals.Overlay);
        SetCanvasInput(modals.Front is not { } front || !BlocksCanvas(front));
    }
}
