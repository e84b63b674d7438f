/*
 * Serves files from memory over a small HTTP server on the loopback address, spoiling answers as a
 * test chooses. A background loop accepts connections and answers each on its own: it reads and
 * records the head, asks Choose for a fault by the file's name and sends the status, headers and
 * bytes. Tests change the files and the choice while answers run on other threads.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Velmora.Core.Util.Files;

namespace Velmora.Tests.Downloads;

/// <summary>A file storage whose line and answers are as bad as the test wants. It closes when the engine is reset after the test.</summary>
public sealed class TestStorage
{
    /// <summary>
    /// Port 0 lets the system pick a free port, which Url can read only once the listener has
    /// started.
    /// </summary>
    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private readonly CancellationTokenSource stop = new();

    public TestStorage()
    {
        listener.Start();
        GameLoop.Resetting += Close;

        // Not on the engine's thread: a test is over only when all that waits there has run.
        _ = Task.Run(Listen);
    }

    /// <summary>What can go wrong with an answer.</summary>
    public enum Fault
    {
        None,
        /// <summary>
        /// Half of the file, under headers that promise all of it.
        /// </summary>
        Cut,
        /// <summary>
        /// The right length, but with each bit inverted.
        /// </summary>
        Damaged,
        Forbidden,
        Missing,
        Broken,
        /// <summary>
        /// The request is recorded, then left without an answer until the storage closes.
        /// </summary>
        Silent,
    }

    public ConcurrentDictionary<string, byte[]> Files { get; } = [];

    /// <summary>Chooses what happens to a request, by the file's name.</summary>
    public Func<string, Fault> Choose { get; set; } = _ => Fault.None;

    /// <summary>The heads of all requests.</summary>
    public ConcurrentQueue<string> Requests { get; } = [];

    public string Url(string name) => $"http://127.0.0.1:{((IPEndPoint)listener.LocalEndpoint).Port}/{name}";

    private void Close()
    {
        GameLoop.Resetting -= Close;
        stop.Cancel();
        listener.Dispose();
    }

    private async Task Listen()
    {
        try
        {
            // Answers aren't awaited, so a silent one doesn't hold up the next connection. Closing
            // the storage makes the accept throw, which ends the loop.
            while (true)
                _ = Answer(await listener.AcceptTcpClientAsync(stop.Token));
        }
        catch (Exception error) when (error is OperationCanceledException or SocketException or ObjectDisposedException)
        {
        }
    }

    private async Task Answer(TcpClient client)
    {
        using (client)
        {
            NetworkStream stream = client.GetStream();
            string head = await ReadHead(stream);
            // Recorded before the fault is chosen, so failed and silent requests count as well.
            Requests.Enqueue(head);
            string name = head.Split(' ')[1].TrimStart('/');
            Fault fault = Choose(name);
            // An unknown name gives an empty file with status 200; a 404 comes only from
            // Fault.Missing.
            byte[] file = Files.GetValueOrDefault(name, []);
            string status = fault switch
            {
                Fault.Forbidden => "403 Forbidden",
                Fault.Missing => "404 Not Found",
                Fault.Broken => "500 Internal Server Error",
                _ => "200 OK",
            };

            if (fault is Fault.Silent)
                await Task.Delay(Timeout.Infinite, stop.Token);

            byte[] sent = fault switch
            {
                Fault.Damaged => [.. file.Select(part => (byte)~part)],
                Fault.Cut => file[..(file.Length / 2)],
                _ => file,
            };
            // Length and checksum describe the intact file, so the receiver can tell: a cut file
            // of 8 bytes announces 8 and brings 4.
            await stream.WriteAsync(Encoding.ASCII.GetBytes(
                $"HTTP/1.1 {status}\r\nContent-Length: {file.Length}\r\nx-amz-meta-customhash: {FileUtility.Md5Hex(file)}\r\nConnection: close\r\n\r\n"));
            await stream.WriteAsync(sent);
        }
    }

    private static async Task<string> ReadHead(NetworkStream stream)
    {
        var head = new StringBuilder();
        byte[] buffer = new byte[4096];
        // The head may come in several pieces, so reading goes on until its closing blank line or
        // until the other side closes.
        while (!head.ToString().Contains("\r\n\r\n"))
        {
            int count = await stream.ReadAsync(buffer);
            if (count == 0)
                break;

            head.Append(Encoding.ASCII.GetString(buffer, 0, count));
        }

        return head.ToString();
    }
}
