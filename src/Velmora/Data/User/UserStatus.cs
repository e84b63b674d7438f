using Velmora.Data.Master;
using Velmora.Wire;

namespace Velmora.Data.User;

/// <summary>The player's account, as the server told of it last.</summary>
public sealed class UserStatus
{
    private const int RecordVersion = 1;

    public int UserId { get; set; }

    public int Point { get; set; }

    public int Ticket { get; set; }

    public int Ruby { get; set; }

    /// <summary>The chosen language; 0 before the first choice.</summary>
    public int Lang { get; set; }

    /// <summary>When the next free ticket comes, in seconds since 1970; 0 when none is on its way.</summary>
    public int FreeTicketTimeStamp { get; set; }

    /// <summary>When the next video can be watched, in seconds since 1970.</summary>
    public int VideoBonusTimeStamp { get; set; }

    public string? Email { get; set; }

    public string? Identifier { get; set; }

    /// <summary>Names the player to others.</summary>
    public string? MatchingIdentifier { get; set; }

    public static UserStatus Unpack(WireValue value) => new()
    {
        UserId = value.IntAt("user_id"),
        Point = value.IntAt("point"),
        Ticket = value.IntAt("ticket"),
        Ruby = value.IntAt("ruby"),
        Lang = value.IntAt("lang"),
        FreeTicketTimeStamp = value.IntAt("free_ticket_time_stamp"),
        VideoBonusTimeStamp = value.IntAt("video_bonus_time_stamp"),
        Email = value.TextAt("email"),
        Identifier = value.TextAt("identifier"),
        MatchingIdentifier = value.TextAt("matching_identifier"),
    };

    /// <summary>How many rubies, or tickets, the player has.</summary>
    public int Balance(bool isRuby) => isRuby ? Ruby : Ticket;

    public bool CanPay(LocalProductData product) => Ruby >= product.Rubies && Ticket >= product.Tickets;

    /// <summary>Writes what the game shows before it has heard from the server.</summary>
    public void Write(BinaryWriter writer)
    {
        writer.Write(RecordVersion);
        writer.Write(UserId);
        writer.Write(Point);
        writer.Write(Ticket);
        writer.Write(Ruby);
        writer.Write(Lang);
    }

    public void Read(BinaryReader reader)
    {
        if (reader.ReadInt32() != RecordVersion)
            throw new InvalidDataException("unkown version");

        UserId = reader.ReadInt32();
        Point = reader.ReadInt32();
        Ticket = reader.ReadInt32();
        Ruby = reader.ReadInt32();
        Lang = reader.ReadInt32();
    }
}
