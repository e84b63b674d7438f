using System.Collections;
using Velmora.Core.Constants.Templates;
using Velmora.UI.Dialogs;

namespace Velmora.UI.Framework.Managers;

// Dialogs go to whoever owns the interface of the present scene.
public sealed partial class GlobalSceneManager
{
    private static readonly Queue<UIParameters> WaitingMessages = [];
    private static ModalInterface? modalInterface;

    static GlobalSceneManager() => GameLoop.Resetting += () =>
    {
        modalInterface = null;
        WaitingMessages.Clear();
        IsCurtainClosing = false;
        OverrideBackHidingModals = ModalHidingOverride.DISABLED;
        StartScene = null;
        Responders.Clear();
    };

    /// <summary>Whether dialogs may hide those behind them. A dialog that has to stay, such as the shop, forbids it.</summary>
    public enum ModalHidingOverride
    {
        DISABLED = 0,
        TRUE = 1,
        FALSE = 2,
    }

    /// <summary>Owns the interface of a scene, and so can show dialogs.</summary>
    public interface ModalInterface
    {
        /// <summary>A dialog lies between the player and the scene, and will stay there.</summary>
        bool IsBehindDialog { get; }

        /// <summary>The player has pressed something that ends a dialog, and what that does comes when the dialog has gone.</summary>
        bool IsAnswering { get; }

        void ShowShop(UIParameters parameters);

        HXUIModal? ShowLoading(bool hideOtherModals, HXUIManager.LoadingKind kind);

        T? ShowModal<T>(string path, UIParameters? parameters, Action<UIParameters>? onClosed, bool hideOtherModals)
            where T : HXUIModal, new();

        T? ShowAnnounce<T>(string path, UIParameters? parameters, Action<UIParameters>? onClosed)
            where T : HXUIAnnounce, new();

        /// <summary>True while such a dialog is open, if only behind another one.</summary>
        bool IsShowModal<T>()
            where T : HXUIModal;

        /// <summary>True while such a dialog is to be seen.</summary>
        bool IsActiveModal<T>()
            where T : HXUIModal;

        /// <summary>
        /// The partner whom the player waited for is there, or the time begins to run: whatever the player has opened meanwhile goes.
        /// </summary>
        void CallPlayerBack();
    }

    public static ModalHidingOverride OverrideBackHidingModals { get; set; }

    /// <summary>What the player sees is on its way out, and takes along what shows up on it.</summary>
    public static bool IsCurtainClosing
    {
        get;
        private set
        {
            field = value;
            ShowWaitingMessages();
        }
    }

    /// <summary>The owner that registered last, while it lives.</summary>
    private static ModalInterface? Owner => modalInterface.Alive();

    /// <summary>Whether a message would be seen now. One that would not waits for somebody to show it.</summary>
    public static bool CanShowMessages => Owner is not null && !IsCurtainClosing && FindInstance() is not { changes.Count: > 0 };

    /// <summary>
    /// Lets what the player sees vanish, and makes a call behind the closed curtain. The curtain tells when it is closed; what has to
    /// be said meanwhile waits for the call to be over.
    /// </summary>
    public static void CloseCurtain(Action<Action> close, Action onClosed)
    {
        IsCurtainClosing = true;
        close(() =>
        {
            try
            {
                onClosed();
            }
            finally
            {
                IsCurtainClosing = false;
            }
        });
    }

    /// <summary>Lets an owner show the dialogs from now on, and first the messages that found none.</summary>
    public static void RegisterModalInterface(ModalInterface owner)
    {
        modalInterface = owner;
        ShowWaitingMessages();
    }

    /// <summary>Shows a message, always alone. Without an action for it there is no button to cancel.</summary>
    public static void ShowMessageModal(string message, string title, Action? onOk, Action? onCancel = null) =>
        ModalMessage.Show(message, title, onOk, onCancel);

    /// <summary>Shows a message now, or as soon as somebody can. None while it waits.</summary>
    internal static ModalMessage? ShowMessage(UIParameters parameters)
    {
        if (CanShowMessages)
            return ShowModal<ModalMessage>(ModalTemplateTable.Message, parameters);

        WaitingMessages.Enqueue(parameters);
        return null;
    }

    /// <summary>
    /// Shows a message and waits until the player has closed it. Where nobody can show it, or the scene leaves with it, the wait
    /// is over.
    /// </summary>
    public static IEnumerator TellPlayer(string message, string title) => TellPlayer(new()
    {
        [ModalMessage.PARAM_MESSAGE_TEXT] = message,
        [ModalMessage.PARAM_TITLE_TEXT] = title,
    });

    /// <summary>The same for a dialog with buttons of its own.</summary>
    public static IEnumerator TellPlayer(UIParameters parameters)
    {
        while (Owner is not null && !CanShowMessages)
            yield return null;

        if (Owner is null)
            yield break;

        ModalMessage? dialog = ModalMessage.Show(parameters);
        dialog?.IsAwaited = true;
        while (dialog.Alive() is not null)
            yield return null;
    }

    /// <summary>Shows a dialog from its template; none when nobody can.</summary>
    public static T? ShowModal<T>(
        string path, UIParameters? parameters = null, Action<UIParameters>? onClosed = null, bool hideOtherModals = true)
        where T : HXUIModal, new() => Owner?.ShowModal<T>(path, parameters, onClosed, hideOtherModals);

    /// <summary>Shows a banner from its template; none when nobody can.</summary>
    public static T? ShowAnnounce<T>(string path, UIParameters? parameters = null, Action<UIParameters>? onClosed = null)
        where T : HXUIAnnounce, new() => Owner?.ShowAnnounce<T>(path, parameters, onClosed);

    /// <summary>Shows that the game is busy, until the caller hides it; none when nobody can.</summary>
    public static HXUIModal? ShowLoading(bool hideOtherModals = true, HXUIManager.LoadingKind kind = HXUIManager.LoadingKind.Normal) =>
        Owner?.ShowLoading(hideOtherModals, kind);

    /// <summary>
    /// Shows that the game is busy while something runs: a task, another sequence or a request. The sign goes however that ends, also
    /// when the task that waits for it is stopped.
    /// </summary>
    public static IEnumerator Busily(object work, bool hideOtherModals = true)
    {
        HXUIModal? sign = ShowLoading(hideOtherModals);
        try
        {
            yield return work;
        }
        finally
        {
            sign.Alive()?.Hide();
        }
    }

    /// <inheritdoc cref="ModalInterface.IsBehindDialog"/>
    public static bool IsBehindDialog => Owner is { IsBehindDialog: true };

    /// <inheritdoc cref="ModalInterface.IsAnswering"/>
    public static bool IsAnswering => Owner is { IsAnswering: true };

    /// <inheritdoc cref="ModalInterface.IsShowModal"/>
    public static bool IsShowModal<T>()
        where T : HXUIModal => Owner?.IsShowModal<T>() == true;

    /// <inheritdoc cref="ModalInterface.IsActiveModal"/>
    public static bool IsActiveModal<T>()
        where T : HXUIModal => Owner?.IsActiveModal<T>() == true;

    /// <inheritdoc cref="ModalInterface.CallPlayerBack"/>
    public static void CallPlayerBack() => Owner?.CallPlayerBack();

    public static void ShowShop(UIParameters parameters) => Owner?.ShowShop(parameters);

    private static void ShowWaitingMessages()
    {
        while (CanShowMessages && WaitingMessages.TryDequeue(out UIParameters? message))
            ShowMessage(message);
    }
}
