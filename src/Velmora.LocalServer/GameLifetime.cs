using System.Runtime.InteropServices;

namespace Velmora.LocalServer;

/// <summary>
/// The life of a server that a game has started. Ctrl+C in the game's terminal, and closing it, also reach the server, but another
/// game may need it: only the last game that leaves ends it.
/// </summary>
internal sealed class GameLifetime : IHostLifetime, IDisposable
{
    private readonly PosixSignalRegistration[] signals =
    [
        PosixSignalRegistration.Create(PosixSignal.SIGINT, signal => signal.Cancel = true),
        PosixSignalRegistration.Create(PosixSignal.SIGHUP, signal => signal.Cancel = true),
    ];

    public Task WaitForStartAsync(CancellationToken cancellationToken) => Task.CompletedTask;

    public Task StopAsync(CancellationToken cancellationToken) => Task.CompletedTask;

    public void Dispose() => Array.ForEach(signals, signal => signal.Dispose());
}
