using System.Net.Security;
using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;
using Velmora.LocalServer.Guests;

namespace Velmora.Server.Transport;

/// <summary>The server of another machine, as its player has named it: an address, and mostly a code behind it.</summary>
public sealed class GuestServer
{
    private const int UsualPort = 8443;

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(6);

    private readonly ServerCode? code;

    private GuestServer(Uri address, ServerCode? code)
    {
        Address = address;
        this.code = code;
    }

    public Uri Address { get; }

    /// <summary>What the game says to sign in there; none where everybody may.</summary>
    public string? ClientSecret => code?.Characters;

    /// <summary>Names the folder for this server's places. The address may be another one tomorrow, and the code is nobody's business.</summary>
    public string FolderName => code is null
        ? $"{Address.Host}-{Address.Port}".Replace(':', '.')
        : Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"folder of {code.Characters}")).AsSpan(0, 8));

    /// <exception cref="StartException">The text names no server.</exception>
    public static GuestServer Read(string text)
    {
        string[] parts = text.Split('/', 2);
        ServerCode? code = parts.Length > 1 ? ServerCode.Read(parts[1]) : null;
        if (parts.Length > 1 && code is null)
            throw new StartException($"\"{parts[1]}\" is no code. A code has 16 letters and digits, as in 192.168.1.20:{UsualPort}/k3v9-2mqp-7xtd-r8wz.");

        return Uri.TryCreate($"https://{parts[0]}", UriKind.Absolute, out Uri? address) && address.PathAndQuery == "/" && address.UserInfo.Length == 0
            ? new GuestServer(address.IsDefaultPort && !parts[0].EndsWith(":443", StringComparison.Ordinal) ? WithUsualPort(address) : address, code)
            : throw new StartException($"\"{parts[0]}\" is no address. It looks like 192.168.1.20:{UsualPort}.");
    }

    /// <summary>Whether somebody who answers is this server. A code proves it by itself; without one the system has to trust the certificate.</summary>
    public bool IsGenuine(object sender, X509Certificate? certificate, X509Chain? chain, SslPolicyErrors errors) =>
        code is null ? errors is SslPolicyErrors.None : certificate is X509Certificate2 shown && code.Proves(shown);

    /// <summary>Looks whether the server is there, before anything is said to it.</summary>
    /// <exception cref="StartException">It is not, for a reason that the player can do something about.</exception>
    public void Check()
    {
        using var client = new HttpClient(new SocketsHttpHandler
        {
            UseProxy = false,
            ConnectTimeout = Patience,
            SslOptions = { RemoteCertificateValidationCallback = IsGenuine },
        })
        {
            Timeout = Patience,
        };
        try
        {
            client.Send(new HttpRequestMessage(HttpMethod.Get, Address)).Dispose();
        }
        catch (HttpRequestException error) when (error.InnerException is AuthenticationException)
        {
            throw new StartException(code is null
                ? $"The server at {Address.Authority} cannot prove who it is. Your friend's game shows a code to type behind the address."
                : $"The code doesn't fit the server at {Address.Authority}. Compare it with what your friend's game shows.");
        }
        catch (HttpRequestException error) when (error.HttpRequestError is HttpRequestError.NameResolutionError)
        {
            throw new StartException($"There is no machine called {Address.Host}.");
        }
        catch (Exception error) when (error is HttpRequestException or OperationCanceledException)
        {
            throw new StartException(
                $"No server answers at {Address.Authority}. Your friend's game has to run, started with --host, and both machines have to be in the same network.");
        }
    }

    private static Uri WithUsualPort(Uri address) => new UriBuilder(address) { Port = UsualPort }.Uri;
}
