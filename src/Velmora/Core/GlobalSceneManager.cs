using Velmora.Engine;
using Velmora.Engine.Objects;
using Velmora.UI.Framework;

namespace Velmora.Core;

/// <summary>Shows dialogs for code that owns no part of the interface.</summary>
public sealed class GlobalSceneManager : SingletonComponent<GlobalSceneManager>
{
    private static ModalInterface? modalInterface;

    static GlobalSceneManager() => GameLoop.Resetting += () => modalInterface = null;

    /// <summary>Whoever can show dialogs.</summary>
    public interface ModalInterface
    {
        void ShowMessageModal(string message, string title, Action? onOk, Action? onCancel, bool hideOtherModals);

        HXUIBase? ShowModal<T>(
            string path, Dictionary<string, object?>? parameters, Action<Dictionary<string, object?>>? onClosed, bool hideOtherModals)
            where T : HXUIBase;
    }

    /// <summary>The owner registered last shows the dialogs.</summary>
    public static void RegisterModalInterface(ModalInterface owner) => modalInterface = owner;

    /// <summary>Shows a message; false when nobody can.</summary>
    public static bool ShowMessageModal(string message, string title, Action? onOk, Action? onCancel, bool hideOtherModals)
    {
        if (modalInterface.Alive() is not { } owner)
            return false;

        owner.ShowMessageModal(message, title, onOk, onCancel, hideOtherModals);
        return true;
    }

    /// <summary>Shows a dialog from its template; none when nobody can.</summary>
    public static HXUIBase? ShowModal<T>(
        string path, Dictionary<string, object?>? parameters, Action<Dictionary<string, object?>>? onClosed, bool hideOtherModals)
        where T : HXUIBase => modalInterface.Alive()?.ShowModal<T>(path, parameters, onClosed, hideOtherModals);
}
