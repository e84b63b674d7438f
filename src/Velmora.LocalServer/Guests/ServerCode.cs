using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;

namespace Velmora.LocalServer.Guests;

/// <summary>
/// What a player tells a friend so that their games find each other over the network: 80 random bits that prove each side to the other.
/// The server's certificate is named after the code, which nobody else can do, and the game signs in with it.
/// </summary>
public sealed class ServerCode
{
    /// <summary>Without those that are easily taken for another one.</summary>
    private const string Signs = "0123456789abcdefghjkmnpqrstvwxyz";

    private const int Length = 16;
    private const int GroupLength = 4;

    private ServerCode(string characters) => Characters = characters;

    /// <summary>The code without hyphens, in small letters.</summary>
    public string Characters { get; }

    public static ServerCode Make() => new(RandomNumberGenerator.GetString(Signs, Length));

    /// <summary>Reads what somebody typed: case and hyphens do not count. None when it can be no code.</summary>
    public static ServerCode? Read(string text)
    {
        string characters = text.Replace("-", "", StringComparison.Ordinal).ToLowerInvariant();
        return characters.Length == Length && characters.All(Signs.Contains) ? new ServerCode(characters) : null;
    }

    /// <summary>The common name that the certificate with this key has to have.</summary>
    public string NameOf(PublicKey key) =>
        Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.ASCII.GetBytes(Characters), key.ExportSubjectPublicKeyInfo()));

    public bool Proves(X509Certificate2 certificate) => CryptographicOperations.FixedTimeEquals(
        Encoding.UTF8.GetBytes(certificate.GetNameInfo(X509NameType.SimpleName, forIssuer: false)),
        Encoding.UTF8.GetBytes(NameOf(certificate.PublicKey)));

    public override string ToString() => string.Join('-', Characters.Chunk(GroupLength).Select(group => new string(group)));
}
