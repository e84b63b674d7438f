using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Velmora.WindowTests;

/// <summary>A sound server of the test's own, with a device that nobody hears but that can be recorded.</summary>
internal sealed partial class PulseServer : IDisposable
{
    private const string Device = "test";

    private readonly string folder = Directory.CreateTempSubdirectory("velmora-pulse-").FullName;
    private readonly Process server;

    public PulseServer()
    {
        string socket = Path.Combine(folder, "socket");
        server = Start(
            "pulseaudio",
            "-n", "--daemonize=no", "--use-pid-file=no", "--exit-idle-time=-1", "--log-level=0",
            "-L", $"module-null-sink sink_name={Device} rate=48000",
            "-L", $"module-native-protocol-unix socket={socket} auth-anonymous=1");

        // The sound library reads the environment of the process itself, which .NET only copies.
        setenv("PULSE_SERVER", $"unix:{socket}", 1);
        Patience.WaitUntil(() => File.Exists(socket));
    }

    /// <summary>Starts to record the device as mono samples of 32-bit floats, 48000 a second.</summary>
    public Process Record() =>
        Start("parec", $"--server=unix:{folder}/socket", $"--device={Device}.monitor", "--format=float32le", "--rate=48000", "--channels=1", "--latency-msec=20");

    public void Dispose()
    {
        unsetenv("PULSE_SERVER");
        server.Kill();
        server.WaitForExit();
        server.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    private Process Start(string program, params string[] arguments)
    {
        var info = new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true, RedirectStandardError = true };
        info.Environment["HOME"] = info.Environment["XDG_RUNTIME_DIR"] = folder;
        return Process.Start(info)!;
    }

    [LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int setenv(string name, string value, int overwrite);

    [LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int unsetenv(string name);
}
