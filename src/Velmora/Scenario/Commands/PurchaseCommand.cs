namespace Velmora.Scenario.Commands;

/// <summary>Names a local product; the script passes over it.</summary>
public sealed class PurchaseCommand : EventCommand
{
    public string ProductKey { get; init; } = "";

    public override string ToString() => Label($"PURCHASE {ProductKey}");
}
