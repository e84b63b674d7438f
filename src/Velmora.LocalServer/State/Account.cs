namespace Velmora.LocalServer.State;

/// <summary>A player of this machine.</summary>
internal sealed class Account
{
    public required int Id { get; init; }

    /// <summary>Names the player to others.</summary>
    public required string Identifier { get; init; }

    /// <summary>Short enough for a line of the log.</summary>
    public string LogName => Identifier[..6];

    /// <summary>The chosen language; 0 before the choice.</summary>
    public int Language { get; set; }

    public int Rubies { get; set; }

    public int Tickets { get; set; }

    public int Points { get; set; }

    /// <summary>When the next free ticket comes, in Unix seconds; 0 when none is on its way.</summary>
    public long NextTicket { get; set; }

    public long NextVideo { get; set; }

    public int Videos { get; set; }

    public bool CanPay(Price price) => Rubies >= price.Rubies && Tickets >= price.Tickets;

    /// <summary>Takes what there is of the price: whoever got so far in a story is not held up.</summary>
    public void Pay(Price price)
    {
        Rubies = Math.Max(0, Rubies - price.Rubies);
        Tickets = Math.Max(0, Tickets - price.Tickets);
    }

    public void Receive(Price gift)
    {
        Rubies = Add(Rubies, gift.Rubies);
        Tickets = Add(Tickets, gift.Tickets);
    }

    /// <summary>An author may give everybody as many as there can be, and a developer takes some away.</summary>
    public static int Add(int owned, int gift) => (int)Math.Clamp((long)owned + gift, 0, int.MaxValue);
}
