using System.Security.Cryptography;
using System.Text;
using Velmora.Engine.Platform;

namespace Velmora.LocalServer;

/// <summary>
/// Where the server of some data listens, and the secret by which games know it: after a crash somebody else may have its port. Both lie
/// beside the data, in a file that only its owner can read.
/// </summary>
/// <param name="Address">The base address, such as <c>http://localhost:8000</c>.</param>
/// <param name="Secret">What the server and its games know, and nobody else.</param>
public sealed record ServerAddress(string Address, string Secret)
{
    /// <summary>The header in which a game sends its random question. No web page can send one.</summary>
    public const string QuestionHeader = "X-Question";

    /// <summary>The header in which a game says which <see cref="Program"/> it would start.</summary>
    public const string ProgramHeader = "X-Program";

    /// <summary>The header in which a game proves that it may ask for what concerns the whole server.</summary>
    public const string ProofHeader = "X-Proof";

    /// <summary>Tells the server that lies beside this program from that of another edition or in another folder.</summary>
    public static string Program { get; } = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(
        $"{typeof(ServerAddress).Module.ModuleVersionId} {AppContext.BaseDirectory}")));

    /// <summary>What the last server has left; none when it ended well.</summary>
    public static ServerAddress? Read(string data)
    {
        string file = ServerFolder.AddressFile(data);
        if (!File.Exists(file))
            return null;

        using var text = new StreamReader(BusyFile.Open(file));
        return text.ReadLine() is { } address && text.ReadLine() is { } secret ? new ServerAddress(address, secret) : null;
    }

    /// <summary>The answer to a question, which only those who know the secret can tell.</summary>
    public static string AnswerTo(string question, string secret) =>
        Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(secret), Encoding.UTF8.GetBytes(question)));

    /// <summary>Lets games look for another server.</summary>
    internal static void Delete(string data) => BusyFile.Retry(() => File.Delete(ServerFolder.AddressFile(data)));

    internal void Write(string data) => ServerFolder.WriteForOwner(ServerFolder.AddressFile(data), $"{Address}\n{Secret}\n");
}
