using System.Runtime.InteropServices;

namespace Velmora.LocalServer;

/// <summary>
/// Lasts until somebody ends it. Ctrl+C in a game's terminal, and closing it, also reach the server that this game has started, but
/// another game may need it: then only the last game that leaves ends it.
/// </summary>
internal sealed class ServerLife : IDisposable
{
    private readonly TaskCompletionSource end = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly PosixSignalRegistration[] signals;

    public ServerLife(bool isForGame)
    {
        signals =
        [
            PosixSignalRegistration.Create(PosixSignal.SIGTERM, Obey),
            PosixSignalRegistration.Create(PosixSignal.SIGINT, isForGame ? Ignore : Obey),
            PosixSignalRegistration.Create(PosixSignal.SIGHUP, isForGame ? Ignore : Obey),
        ];

        void Obey(PosixSignalContext signal)
        {
            signal.Cancel = true;
            End();
        }

        static void Ignore(PosixSignalContext signal) => signal.Cancel = true;
    }

    /// <summary>Done when the server has to end.</summary>
    public Task Ended => end.Task;

    public void End() => end.TrySetResult();

    public void Dispose() => Array.ForEach(signals, signal => signal.Dispose());
}
