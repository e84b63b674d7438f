using Velmora.Wire;

namespace Velmora.Server.Transport;

/// <summary>Keeps what belongs to the player out of error reports.</summary>
internal static class ReportMask
{
    private static readonly HashSet<string> Secrets = ["token", "account_id", "email"];

    /// <summary>The same batch, with stars in place of such texts.</summary>
    public static WireValue Hide(WireValue batch) => WireValue.List((batch.AsList() ?? []).Select(command =>
        WireValue.Map(command.AsFields().Select(field =>
            (field.Key, Secrets.Contains(field.Key) && !field.Value.IsNil ? "***" : field.Value)))));
}
