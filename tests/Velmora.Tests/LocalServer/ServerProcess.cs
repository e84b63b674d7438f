using System.Diagnostics;
using System.Runtime.InteropServices;
using Velmora.LocalServer;

namespace Velmora.Tests.LocalServer;

/// <summary>The real server in a process of its own, with a data file that the test names.</summary>
public sealed partial class ServerProcess : IDisposable
{
    private readonly Process process;

    private readonly string data;

    private ServerProcess(Process process, string address, string data)
    {
        this.process = process;
        this.data = data;
        Address = address;
    }

    /// <summary>Its base address, such as <c>http://127.0.0.1:41234</c>.</summary>
    public string Address { get; }

    public static ServerProcess Start(string data, params string[] options)
    {
        // One that was killed has left its address.
        File.Delete(ServerFolder.AddressFile(data));

        string program = Path.Combine(AppContext.BaseDirectory, "Velmora.LocalServer.dll");
        string[] arguments = [program, "--data", data, "--port", "0", .. options];
        Process process = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true })!;
        process.OutputDataReceived += (_, _) => { };
        process.BeginOutputReadLine();

        for (long start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start) < Patience.Limit; Thread.Sleep(10))
        {
            if (process.HasExited)
                throw new InvalidOperationException($"The server ends with {process.ExitCode} before anybody can reach it.");

            if (ServerAddress.Read(data) is { } server)
                return new ServerProcess(process, server.Address, data);
        }

        process.Kill();
        throw new TimeoutException("The server does not start.");
    }

    /// <summary>The processor time that it has taken so far, and the memory that it holds.</summary>
    public (TimeSpan Time, long Memory) Cost
    {
        get
        {
            process.Refresh();
            return (process.TotalProcessorTime, process.WorkingSet64);
        }
    }

    /// <summary>Opens the server to guests, and answers what one of them has to name. The test's guests come from this machine all the same.</summary>
    public string LetGuestsIn()
    {
        using var http = new HttpClient();
        using var wish = new HttpRequestMessage(HttpMethod.Post, $"{Address}/guests")
        {
            Headers = { { ServerAddress.ProofHeader, ServerAddress.AnswerTo("guests", ServerAddress.Read(data)!.Secret) } },
        };
        using HttpResponseMessage answer = http.Send(wish);
        string invitation = new StreamReader(answer.EnsureSuccessStatusCode().Content.ReadAsStream()).ReadToEnd();
        return $"127.0.0.1{invitation[invitation.IndexOf(':', StringComparison.Ordinal)..]}";
    }

    /// <summary>Ends it as a crash would.</summary>
    public void Kill()
    {
        process.Kill();
        process.WaitForExit();
    }

    /// <summary>Lets it hang: it lives, and says nothing.</summary>
    public void Freeze()
    {
        Signal("STOP", NtSuspendProcess);

        // On a busy machine it goes on for a while, and could still answer.
        if (OperatingSystem.IsLinux())
            Patience.WaitUntil(() => File.ReadAllText($"/proc/{process.Id}/stat").Contains(") T ", StringComparison.Ordinal));
    }

    /// <summary>Lets it go on after that.</summary>
    public void Thaw() => Signal("CONT", NtResumeProcess);

    public void Dispose()
    {
        Kill();
        process.Dispose();
    }

    /// <summary>Every shell can send a signal, while the program "kill" is not on every machine. Windows has calls in place of signals.</summary>
    private void Signal(string name, Func<nint, int> onWindows)
    {
        if (OperatingSystem.IsWindows())
            onWindows(process.Handle);
        else
            Process.Start("sh", ["-c", $"kill -{name} {process.Id}"]).WaitForExit();
    }

    [LibraryImport("ntdll")]
    private static partial int NtSuspendProcess(nint process);

    [LibraryImport("ntdll")]
    private static partial int NtResumeProcess(nint process);
}
