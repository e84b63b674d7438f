namespace Velmora.Server;

/// <summary>Who is playing, for the server's commands about a play: in solo play the player alone.</summary>
public sealed class GroupScenarioIdentity
{
    /// <summary>The number of the play that both players share.</summary>
    public int PlayerId { get; set; }

    /// <summary>Empty in solo play.</summary>
    public List<string>? PartnerMatchingIdentifiers { get; set; }

    /// <summary>The partner; an empty text in solo play.</summary>
    public string GetPartnerMatchingIdentifier() => PartnerMatchingIdentifiers?.FirstOrDefault() ?? "";

    public void SetPartnerMatchingIdentifier(string identifier) => PartnerMatchingIdentifiers = [identifier];
}
