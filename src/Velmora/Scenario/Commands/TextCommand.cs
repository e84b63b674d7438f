namespace Velmora.Scenario.Commands;

/// <summary>A line of dialogue, or of narration when nobody speaks.</summary>
public sealed class TextCommand : EventCommand
{
    public string Speaker { get; init; } = "";

    public string Text { get; init; } = "";

    /// <summary>The character who speaks; only text blocks name one.</summary>
    public string CharacterId { get; init; } = "";

    /// <summary>The balloon's side: "left", "right", anything else is the centre.</summary>
    public string Position { get; init; } = "";

    public override string ToString() => Label($"{(Speaker.Length == 0 ? "NARRATOR" : Speaker)}:{Text}");
}
