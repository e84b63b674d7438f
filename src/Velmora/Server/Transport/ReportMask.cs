using Velmora.Wire;

namespace Velmora.Server.Transport;

/// <summary>Keeps what belongs to the player out of error reports.</summary>
internal static class ReportMask
{
    private static readonly HashSet<string> Secrets = ["token", "account_id", "email"];

    private static readonly string Home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);

    /// <summary>The same batch, with stars in place of such texts.</summary>
    public static WireValue Hide(WireValue batch) => WireValue.List((batch.AsList() ?? []).Select(command =>
        WireValue.Map(command.AsFields().Select(field =>
            (field.Key, Secrets.Contains(field.Key) && !field.Value.IsNil ? "***" : field.Value)))));

    /// <summary>The same text without the player's home folder, which mostly has the player's name.</summary>
    public static string HideHome(string text) => Home.Length > 1 ? text.Replace(Home, "~", StringComparison.OrdinalIgnoreCase) : text;
}
