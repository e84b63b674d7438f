namespace Velmora.Data.User;

/// <summary>The player's account, as the server told of it last.</summary>
public sealed class UserStatus
{
    public int Ticket { get; set; }

    public int Ruby { get; set; }
}
