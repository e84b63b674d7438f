using System.Net;
using Microsoft.AspNetCore.Connections;

namespace Velmora.LocalServer.Guests;

/// <summary>Counts the connections of each machine, so that none takes all that there can be and keeps the others out.</summary>
internal sealed class GuestLines
{
    /// <summary>A game needs up to eight, and the friends of one household come from one address.</summary>
    private const int MostOfOne = 50;

    private readonly Lock gate = new();
    private readonly Dictionary<IPAddress, int> counts = [];

    /// <summary>Holds a connection until it ends. One too many is cut before anything is said on it.</summary>
    public async Task Hold(ConnectionContext line, ConnectionDelegate next)
    {
        IPAddress machine = ((IPEndPoint)line.RemoteEndPoint!).Address;
        if (!Enter(machine))
        {
            line.Abort();
            return;
        }

        try
        {
            await next(line);
        }
        finally
        {
            Leave(machine);
        }
    }

    private bool Enter(IPAddress machine)
    {
        lock (gate)
        {
            int count = counts.GetValueOrDefault(machine);
            if (count == MostOfOne)
                return false;

            counts[machine] = count + 1;
            return true;
        }
    }

    private void Leave(IPAddress machine)
    {
        lock (gate)
        {
            if (--counts[machine] == 0)
                counts.Remove(machine);
        }
    }
}
