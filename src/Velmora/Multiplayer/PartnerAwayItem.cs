using Velmora.Engine.UI;

namespace Velmora.Multiplayer;

/// <summary>Tells a player who chooses something, and so waits for nobody yet, that the partner is away.</summary>
public sealed class PartnerAwayItem : Component
{
    public SceneObject? Notice { get; set; }

    public Label? Text { get; set; }

    protected override void OnFrame()
    {
        string? text = GlobalSceneManager.IsShowModal<ModalWaitingScenario>() ? null : PartnerAway.Notice;
        Notice!.IsActive = text is not null;
        if (text is not null)
            Text!.Text = text;
    }
}
