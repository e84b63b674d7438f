namespace Velmora.Data.User;

/// <summary>Which story is played, and with whom.</summary>
public sealed class UserScenarioSaveData
{
    public int PlovraID { get; set; }

    /// <summary>Empty in solo play.</summary>
    public string PartnerMatchingIdentifier { get; set; } = "";
}
