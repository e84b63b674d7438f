namespace Velmora.LocalServer.State;

/// <summary>Rubies and tickets, taken or given.</summary>
internal sealed record Price(int Rubies = 0, int Tickets = 0)
{
    public const int RubyGroup = 2;
    public const int TicketGroup = 3;

    public static readonly Price Nothing = new();

    public static readonly Price OneTicket = new(Tickets: 1);

    /// <summary>The currency that the game is told; each price has one.</summary>
    public int Group => Tickets > 0 ? TicketGroup : RubyGroup;

    public int Number => Tickets > 0 ? Tickets : Rubies;
}
