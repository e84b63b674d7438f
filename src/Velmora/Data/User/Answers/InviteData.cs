using Velmora.Wire;

namespace Velmora.Data.User.Answers;

/// <summary>The texts with which the player invites a friend.</summary>
public sealed class InviteData
{
    private static readonly string[] Keys = ["title", "message", "action_text", "deeplink", "referrer"];

    public string? Title { get; set; }

    public string? Text { get; set; }

    public string? ActionText { get; set; }

    public string? DeepLink { get; set; }

    public Dictionary<string, string>? Referrer { get; set; }

    /// <summary>Reads an invitation; none when the answer says nothing of one.</summary>
    public static InviteData? Unpack(WireValue value) => !value.IsMap || !Keys.Any(key => value.Find(key) is not null) ? null : new()
    {
        Title = value.TextAt("title"),
        Text = value.TextAt("message"),
        ActionText = value.TextAt("action_text"),
        DeepLink = value.TextAt("deeplink"),
        Referrer = value.Find("referrer") is { } referrer ? ReadTexts(referrer) : null,
    };

    private static Dictionary<string, string> ReadTexts(WireValue value) =>
        value.IsMap ? value.AsFields().ToDictionary(entry => entry.Key, entry => entry.Value.AsText() ?? "") : [];
}
