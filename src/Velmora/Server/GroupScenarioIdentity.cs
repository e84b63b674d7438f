namespace Velmora.Server;

/// <summary>Who is playing, for the server's two-player commands.</summary>
public sealed class GroupScenarioIdentity
{
    public int PlayerId { get; set; }

    public List<string>? PartnerMatchingIdentifiers { get; set; }
}
