using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Velmora.LocalServer.State;
using Velmora.LocalServer.Stories;

namespace Velmora.LocalServer;

/// <summary>Gives a token to who knows the password. A name that is new gets an account.</summary>
internal sealed class SignIn(Database database, Library library, Languages languages, ServerLog log)
{
    private const int LongestName = 100;

    public async Task Answer(HttpContext context, Door door)
    {
        IFormCollection form = context.Request.HasFormContentType ? await context.Request.ReadFormAsync() : FormCollection.Empty;
        string name = form["username"].ToString();
        string password = form["password"].ToString();
        bool isClient = door.ClientSecret is not { } secret || AreEqual(form["client_secret"].ToString(), secret);
        bool isComplete = form["grant_type"] == "password" && name.Length is > 0 and <= LongestName && password.Length > 0;
        if (!isClient || !isComplete || Enter(name, password) is not { } answer)
        {
            log.Write("A sign-in is refused.");
            context.Response.StatusCode = StatusCodes.Status401Unauthorized;
            return;
        }

        context.Response.Headers["X-Status"] = "1";
        context.Response.ContentType = "application/json";
        await context.Response.WriteAsync(answer.ToJsonString());
    }

    private JsonObject? Enter(string name, string password)
    {
        lock (database.Gate)
        {
            JsonObject? answer = null;
            database.InTransaction(() =>
            {
                var accounts = new Accounts(database);
                if (accounts.SignIn(name, password, library.Players.Start) is not { } account)
                    return;

                log.Write($"{account.LogName}  signs in");
                answer = new JsonObject
                {
                    ["is_init"] = account.Language > 0 ? 1 : 0,
                    ["token_type"] = "Bearer",
                    ["expires_in"] = 3600,
                    ["access_token"] = accounts.AddToken(account),
                    ["refresh_token"] = "",
                    ["lang"] = new JsonArray([.. languages.All.Select(language => new JsonObject
                    {
                        ["id"] = language.Id,
                        ["title"] = language.Title,
                        ["version"] = languages.Version(language),
                        ["iso"] = language.IsoName,
                    })]),
                };
            });
            return answer;
        }
    }

    private static bool AreEqual(string one, string other) =>
        CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(one), Encoding.UTF8.GetBytes(other));
}
