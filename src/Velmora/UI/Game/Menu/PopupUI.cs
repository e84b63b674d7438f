using Velmora.Engine.UI;
using Velmora.UI.Framework;

namespace Velmora.UI.Game.Menu;

/// <summary>
/// A small dialog of an episode: a message with OK and Cancel, or one that is only confirmed. Whoever shows it chooses which.
/// </summary>
public sealed class PopupUI : HXUIModal
{
    public const string PARAM_MESSAGE = "message";

    private Action? onOk;
    private Action? onCancel;

    public SceneObject? MessageWrap { get; set; }

    public Label? Message { get; set; }

    public SceneObject? ConfirmWrap { get; set; }

    public Label? ConfirmMessage { get; set; }

    public override void Init()
    {
        if (GetParameter<string>(PARAM_MESSAGE) is not { } message)
            return;

        Message.SetText(message);
        ConfirmMessage.SetText(message);
    }

    public void ConfigureMessage(Action? ok, Action? cancel) => Configure(ok, cancel, isConfirm: false);

    public void ConfigureConfirm(Action? ok) => Configure(ok, null, isConfirm: true);

    public void OnOk() => Close(onOk);

    public void OnCancel() => Close(onCancel);

    private void Configure(Action? ok, Action? cancel, bool isConfirm)
    {
        onOk = ok;
        onCancel = cancel;
        ConfirmWrap!.IsActive = isConfirm;
        MessageWrap!.IsActive = !isConfirm;
    }
}
