using System.Collections;
using Velmora.Data.Master;
using Velmora.Engine.Tasks;
using Velmora.Engine.UI;
using Velmora.Multiplayer;
using Velmora.UI.Framework;

namespace Velmora.Shop.Presents;

/// <summary>Shows that a present is on its way, then that it has left. Whoever sends it says how that ended.</summary>
public sealed class PresentSendingAnimItem : HXUIComponent
{
    private Action<bool>? onFinished;
    private FrameTask? sending;

    public enum SendState
    {
        NONE = 0,
        SENDING = 1,
        SEND_SUCCESS = 2,
        SEND_FAILURE = 3,
    }

    [Transient]
    public SendState State { get; set; }

    public SceneObject? PresentSending { get; set; }

    public SceneObject? PresentComplete { get; set; }

    public Label? TextPresentSending { get; set; }

    public override void Init() => State = SendState.NONE;

    /// <summary>Begins to send. The call comes once, with whether the present has left.</summary>
    public void Open(Action<bool>? onFinished)
    {
        this.onFinished = onFinished;
        Open();
        State = SendState.SENDING;
        Resume();
    }

    /// <summary>What lay in front may have switched this off, which ends its tasks but not the sending.</summary>
    public override void Resume()
    {
        sending?.Stop();
        if (State is not SendState.NONE)
            sending = StartTask(CoPresentSending());
    }

    private IEnumerator CoPresentSending()
    {
        Show(isSent: false, "KVS17_PRESENT_SENDING");
        while (State is SendState.SENDING)
            yield return null;

        if (State is SendState.SEND_SUCCESS)
            Show(isSent: true, "KVS17_PRESENT_COMPLETE");

        bool isSent = State is SendState.SEND_SUCCESS;
        State = SendState.NONE;
        onFinished?.Invoke(isSent);
    }

    private void Show(bool isSent, string text)
    {
        PresentSending?.IsActive = !isSent;
        PresentComplete?.IsActive = isSent;
        TextPresentSending.SetText(string.Format(MasterDataManager.I18N(text), PartnerName.Current));
    }
}
