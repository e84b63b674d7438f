using System.Security.Cryptography;
using System.Text;

namespace Velmora.LocalServer.Rooms;

/// <summary>An account with its nickname.</summary>
/// <param name="Realm">Rooms of other applications or versions are apart.</param>
/// <param name="Id">Always the same for the same user, and tells nothing.</param>
/// <param name="NickName">What the other players see.</param>
internal sealed record RoomUser((string Application, string Version) Realm, string Id, string NickName)
{
    private const string Game = "velmora";
    private const int LongestName = 100;

    /// <summary>Who somebody is, the server says, not the caller.</summary>
    /// <exception cref="FormatException">The guest may not call itself so, or has no business there.</exception>
    public static RoomUser Of(RoomGuest guest, string application, string version, string nickName)
    {
        if (nickName.Length is 0 or > LongestName || application.Length is 0 or > LongestName || version.Length is 0 or > LongestName)
            throw new FormatException("A name is missing or too long.");

        bool isKnown = application == Game && nickName == guest.Identifier;
        if (!isKnown && (application == Game || !guest.IsDeveloper))
            throw new FormatException($"{nickName} of {application} is somebody else.");

        byte[] hash = SHA256.HashData(Encoding.UTF8.GetBytes($"{guest.Account}\n{nickName}"));
        return new RoomUser((application, version), Convert.ToHexStringLower(hash.AsSpan(0, 16)), nickName);
    }
}
