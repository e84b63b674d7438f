using Velmora.Engine.Platform;

namespace Velmora.LocalServer;

/// <summary>Two servers must not serve the same data, so one holds its lock file as long as it runs.</summary>
internal static class ServerClaim
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    /// <summary>Claims the data; none when another server has it. One that is just ending is waited for.</summary>
    public static IDisposable? Take(string data)
    {
        ServerFolder.Make(Path.GetDirectoryName(data)!);
        for (DateTime end = DateTime.UtcNow + Patience; ; Thread.Sleep(50))
        {
            if (BusyFile.Claim(ServerFolder.LockFile(data)) is { } claim)
            {
                // One that crashed has left its address.
                ServerAddress.Delete(data);
                return claim;
            }

            // Who still has an address goes on serving.
            if (File.Exists(ServerFolder.AddressFile(data)) || DateTime.UtcNow > end)
                return null;
        }
    }
}
