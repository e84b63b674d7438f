using Velmora.LocalServer.State;
using Velmora.LocalServer.Stories;

namespace Velmora.LocalServer.Commands;

/// <summary>What all commands of one batch work with.</summary>
internal sealed class Session
{
    public required Account Account { get; init; }

    public required Database Database { get; init; }

    public required Library Library { get; init; }

    public required Languages Languages { get; init; }

    public required ServerLog Log { get; init; }

    /// <summary>The language that the player reads.</summary>
    public Language Language => Languages.Find(Account.Language);

    /// <summary>Where games reach this server.</summary>
    public required string Address { get; init; }

    public required bool IsDeveloper { get; init; }

    /// <summary>Whether the player came over the network.</summary>
    public required bool IsGuest { get; init; }

    public required DateTimeOffset Now { get; init; }

    public Accounts Accounts => field ??= new(Database);

    public Plays Plays => field ??= new(Database);

    /// <summary>The story that an earlier command of the batch has asked for.</summary>
    public Story? Story { get; set; }

    /// <summary>The slot save that an earlier command of the batch has opened.</summary>
    public (int Episode, int Slot)? OpenedSlot { get; set; }
}
