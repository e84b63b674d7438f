using System.Data.Common;
using System.Net.Sockets;

namespace Velmora.LocalServer;

internal static class Program
{
    private static async Task<int> Main(string[] args)
    {
        try
        {
            ServerOptions options = ServerOptions.Read(args);
            using IDisposable? claim = ServerClaim.Take(options.Data);
            if (claim is null)
            {
                Console.WriteLine($"Another server serves {options.Data} already.");
                return 0;
            }

            await GameServer.Run(options);
            return 0;
        }
        catch (FormatException mistake)
        {
            Console.Error.WriteLine(mistake.Message);
            Console.Error.WriteLine(ServerOptions.Usage);
            return 2;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or SocketException or DbException)
        {
            Console.Error.WriteLine($"The server cannot start. {error.Message}");
            return 1;
        }
    }
}
