using System.Net.Http.Headers;
using System.Security.Cryptography;
using System.Text;
using Microsoft.Data.Sqlite;
using Velmora.LocalServer.Stories;

namespace Velmora.LocalServer.State;

/// <summary>Who may speak with the server, and what they have.</summary>
internal sealed class Accounts(Database database)
{
    private const int TokensOfAccount = 8;

    public bool Has(string name) => database.Has($"select 1 from accounts where name = {name}");

    /// <summary>Signs a player in, and makes the account of a name that is new. None when the password is wrong.</summary>
    public Account? SignIn(string name, string password, StartBalance start)
    {
        var known = database.Find(
            $"select id, salt, password from accounts where name = {name}",
            row => (Id: row.GetInt32(0), Salt: row.GetFieldValue<byte[]>(1), Hash: row.GetFieldValue<byte[]>(2)));
        if (known.Salt is not null)
            return CryptographicOperations.FixedTimeEquals(known.Hash, Hash(password, known.Salt)) ? Find(known.Id) : null;

        byte[] salt = RandomNumberGenerator.GetBytes(16);
        string identifier = RandomNumberGenerator.GetHexString(16, lowercase: true);
        database.Run($"""
            insert into accounts (name, salt, password, identifier, rubies, tickets, points, videos)
            values ({name}, {salt}, {Hash(password, salt)}, {identifier}, {start.Rubies}, {start.Tickets}, {start.Points}, {start.Videos})
            """);
        return FindByIdentifier(identifier);
    }

    /// <summary>Makes a token for an account. Those that it had before go on working, as long as they are few.</summary>
    public string AddToken(Account account)
    {
        string token = RandomNumberGenerator.GetHexString(64, lowercase: true);
        database.Run($"insert into tokens (hash, account) values ({TokenHash(token)}, {account.Id})");
        database.Run($"""
            delete from tokens where account = {account.Id}
            and id not in (select id from tokens where account = {account.Id} order by id desc limit {TokensOfAccount})
            """);
        return token;
    }

    /// <summary>Whose token a request carries; none when nobody has it.</summary>
    public Account? FindCaller(HttpRequest request)
    {
        string token = AuthenticationHeaderValue.TryParse(request.Headers.Authorization, out AuthenticationHeaderValue? header)
            && header.Scheme == "Bearer"
                ? header.Parameter ?? ""
                : "";
        int id = database.Find($"select account from tokens where hash = {TokenHash(token)}", row => row.GetInt32(0));
        return id > 0 ? Find(id) : null;
    }

    public Account? Find(int id) => database.Find($"select * from accounts where id = {id}", Read);

    public Account? FindByIdentifier(string identifier) => database.Find($"select * from accounts where identifier = {identifier}", Read);

    public void Save(Account account) => database.Run($"""
        update accounts set language = {account.Language}, rubies = {account.Rubies}, tickets = {account.Tickets}, points = {account.Points},
            next_ticket = {account.NextTicket}, next_video = {account.NextVideo}, videos = {account.Videos} where id = {account.Id}
        """);

    private static Account Read(SqliteDataReader row) => new()
    {
        Id = row.Int("id"),
        Identifier = row.Text("identifier"),
        Language = row.Int("language"),
        Rubies = row.Int("rubies"),
        Tickets = row.Int("tickets"),
        Points = row.Int("points"),
        NextTicket = row.Long("next_ticket"),
        NextVideo = row.Long("next_video"),
        Videos = row.Int("videos"),
    };

    /// <summary>Games make passwords of 128 random bits, which nobody guesses: the hash need not be slow.</summary>
    private static byte[] Hash(string password, byte[] salt) =>
        Rfc2898DeriveBytes.Pbkdf2(password, salt, iterations: 1000, HashAlgorithmName.SHA256, outputLength: 32);

    private static byte[] TokenHash(string token) => SHA256.HashData(Encoding.UTF8.GetBytes(token));
}
