using Velmora.Core.Constants.Templates;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;

namespace Velmora.Tests;

/// <summary>Stands in for the interface of a scene: it shows nothing, but remembers what it was asked to show.</summary>
internal sealed class FakeDialogs : GlobalSceneManager.ModalInterface
{
    public FakeDialogs() => GlobalSceneManager.RegisterModalInterface(this);

    public List<string> Messages { get; } = [];

    /// <summary>What the last message does when it is confirmed.</summary>
    public Action? OnOk { get; private set; }

    public Action? OnCancel { get; private set; }

    /// <summary>The templates of all other dialogs. Each closes at once.</summary>
    public List<string> Shown { get; } = [];

    public bool IsBehindDialog => false;

    public bool IsAnswering => false;

    public void ShowShop(UIParameters parameters) => Shown.Add("shop");

    public HXUIModal? ShowLoading(bool hideOtherModals, HXUIManager.LoadingKind kind) => null;

    public T? ShowModal<T>(string path, UIParameters? parameters, Action<UIParameters>? onClosed, bool hideOtherModals)
        where T : HXUIModal, new()
    {
        if (path == ModalTemplateTable.Message)
        {
            Messages.Add((string)parameters![ModalMessage.PARAM_MESSAGE_TEXT]!);
            T message = new SceneObject("message").AddComponent<T>();
            OnOk = () => Close(ModalMessage.PARAM_CALLBACK_OK);
            OnCancel = () => Close(ModalMessage.PARAM_CALLBACK_CANCEL);
            return message;

            void Close(string answer)
            {
                message.SceneObject.Destroy();
                ((Action?)parameters.GetValueOrDefault(answer))?.Invoke();
            }
        }

        Shown.Add(path);
        onClosed?.Invoke(parameters ?? []);
        return null;
    }

    public void CallPlayerBack()
    {
    }

    public T? ShowAnnounce<T>(string path, UIParameters? parameters, Action<UIParameters>? onClosed)
        where T : HXUIAnnounce, new() => null;

    public bool IsShowModal<T>()
        where T : HXUIModal => false;

    public bool IsActiveModal<T>()
        where T : HXUIModal => false;
}
