using Velmora.Data.Master;
using Velmora.Data.User;

namespace Velmora.Multiplayer;

/// <summary>What the game calls the partner when it speaks to the player.</summary>
public static class PartnerName
{
    /// <summary>The name in the story; before there is one, a friend is a friend.</summary>
    public static string Current =>
        GameManager.FindInstance() is { IsInGame: true } && UserDataManager.FindInstance()?.PartnerUserScenarioSaveDataIndividual?.CharaName is { Length: > 0 } name
            ? name
            : MasterDataManager.I18N("YOUR_FRIEND");

    /// <summary>The same at the beginning of a sentence.</summary>
    public static string AtStart => char.ToUpperInvariant(Current[0]) + Current[1..];

    /// <summary>Puts the name into the first place of a text, and something else into the second.</summary>
    public static string Fill(string text, string? other = null) =>
        string.Format(text, text.StartsWith("{0}", StringComparison.Ordinal) ? AtStart : Current, other);
}
