using Velmora.Wire;

namespace Velmora.Server.Answers;

/// <summary>A story that this build offers, for one player or for two.</summary>
public sealed record PlovraPackage(string? PackageName, bool IsSolo)
{
    internal static PlovraPackage Unpack(WireValue value) => new(value.TextAt("package_name"), value.BoolAt("is_solo"));
}
