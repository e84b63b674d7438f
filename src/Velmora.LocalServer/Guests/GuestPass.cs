using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Velmora.Engine.Platform;

namespace Velmora.LocalServer.Guests;

/// <summary>The server's certificate for the network, and the code that proves it.</summary>
internal sealed record GuestPass(ServerCode Code, X509Certificate2 Certificate)
{
    private const int Years = 20;

    /// <summary>Reads the pass of this data, or makes it. It stays the same, so that friends come back with what they know.</summary>
    public static GuestPass Of(string data, ServerLog log)
    {
        string file = ServerFolder.GuestFile(data);
        if (File.Exists(file))
        {
            try
            {
                string text = BusyFile.Retry(() => File.ReadAllText(file));
                if (ServerCode.Read(text.Split('\n')[0]) is { } known)
                    return new GuestPass(known, ReadCertificate(text));
            }
            catch (CryptographicException)
            {
                // It is damaged like one without a code.
            }

            log.Write("The code for guests cannot be read; they need a new one.");
        }

        ServerCode code = ServerCode.Make();
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        string name = $"CN={code.NameOf(new PublicKey(key))}";
        DateTimeOffset now = DateTimeOffset.UtcNow;
        using X509Certificate2 made = new CertificateRequest(name, key, HashAlgorithmName.SHA256).CreateSelfSigned(now.AddDays(-2), now.AddYears(Years));
        string written = $"{code}\n{made.ExportCertificatePem()}\n{key.ExportPkcs8PrivateKeyPem()}\n";
        ServerFolder.WriteForOwner(file, written);
        return new GuestPass(code, ReadCertificate(written));
    }

    /// <summary>Windows can use only a key that came in one piece with its certificate.</summary>
    private static X509Certificate2 ReadCertificate(string text)
    {
        using X509Certificate2 read = X509Certificate2.CreateFromPem(text, text);
        return X509CertificateLoader.LoadPkcs12(read.Export(X509ContentType.Pkcs12), password: null);
    }
}
