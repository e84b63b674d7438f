using System.Net;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.WebUtilities;
using Velmora.LocalServer.State;
using Velmora.LocalServer.Stories;

namespace Velmora.LocalServer;

/// <summary>Gives a token to who knows the password. A name that is new gets an account.</summary>
internal sealed class SignIn(Database database, Library library, Languages languages, ServerLog log)
{
    private const int LongestName = 100;

    /// <summary>Each account may keep its own things. Whoever makes them without end would fill the host's disk after all.</summary>
    private const int MostNewOfOneMachine = 10;

    /// <summary>The form of a game has some three hundred.</summary>
    private const int MostBytes = 16 * 1024;

    /// <summary>How many accounts the guests of each machine have made since the server runs.</summary>
    private readonly Dictionary<IPAddress, int> newcomers = [];

    public async Task Answer(HttpContext context, Door door)
    {
        FormCollection form = await ReadForm(context);
        string name = form["username"].ToString();
        string password = form["password"].ToString();
        bool isClient = door.ClientSecret is not { } secret || AreEqual(form["client_secret"].ToString(), secret);
        bool isComplete = form["grant_type"] == "password" && name.Length is > 0 and <= LongestName && password.Length > 0;
        if (!isClient || !isComplete || Enter(name, password, door.IsForGuests ? context.Connection.RemoteIpAddress : null) is not { } answer)
        {
            log.Write("A sign-in is refused.");
            context.Response.StatusCode = StatusCodes.Status401Unauthorized;
            return;
        }

        context.Response.Headers["X-Status"] = "1";
        context.Response.ContentType = "application/json";
        await context.Response.WriteAsync(answer.ToJsonString());
    }

    /// <summary>What is no form, or one without end, is empty.</summary>
    private static async Task<FormCollection> ReadForm(HttpContext context)
    {
        context.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>().MaxRequestBodySize = MostBytes;
        try
        {
            return new FormCollection(await new FormPipeReader(context.Request.BodyReader).ReadFormAsync());
        }
        catch (InvalidDataException)
        {
            return FormCollection.Empty;
        }
    }

    /// <param name="name">The name of the account.</param>
    /// <param name="password">What proves that it is this player's.</param>
    /// <param name="machine">Where a guest comes from; none for players of this machine.</param>
    private JsonObject? Enter(string name, string password, IPAddress? machine)
    {
        lock (database.Gate)
        {
            JsonObject? answer = null;
            database.InTransaction(() =>
            {
                var accounts = new Accounts(database);
                if (machine is not null && !accounts.Has(name))
                {
                    int brought = newcomers.GetValueOrDefault(machine);
                    if (brought == MostNewOfOneMachine)
                    {
                        log.Write($"{machine} has brought {brought} new guests already. More can come when the server has started anew.");
                        return;
                    }

                    newcomers[machine] = brought + 1;
                }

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
