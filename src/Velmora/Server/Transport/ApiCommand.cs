using System.Globalization;
using Velmora.Wire;

namespace Velmora.Server.Transport;

/// <summary>One command of a batch: its id, then its fields in the order of the protocol. A field without a value is left out.</summary>
public sealed record ApiCommand(string Id, params IReadOnlyList<(string Key, WireValue? Value)> Fields)
{
    public WireValue ToWire() => WireValue.Map(
        [("id", Id), .. Fields.Where(field => field.Value is not null).Select(field => (field.Key, field.Value!))]);

    /// <summary>Whether the server would understand both as one. Lists inside a record are never equal by themselves.</summary>
    public bool SaysTheSameAs(ApiCommand other) => ToWire().ToString() == other.ToWire().ToString();

    /// <summary>A number in the form that most fields have: as text.</summary>
    internal static WireValue Digits(int number) => number.ToString(CultureInfo.InvariantCulture);

    /// <summary>A text whose field is left out when there is none.</summary>
    internal static WireValue? Optional(string? text) => text is null ? null : (WireValue)text;

    /// <summary>The same for a list.</summary>
    internal static WireValue? Optional(IEnumerable<string>? texts) => texts is null ? null : WireValue.List(texts);
}
