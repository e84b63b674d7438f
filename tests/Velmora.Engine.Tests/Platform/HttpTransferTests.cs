/*
 * Runs HttpTransfer against a TestServer on the loopback address. A test starts a transfer, takes
 * the request with Receive, writes raw answer bytes with Send and polls until IsDone, because the
 * transfer goes on by itself in the meantime. Receive has to come before Send, as it accepts the
 * connection that Send writes to. The outcome is read from Error, which is empty on success. File
 * addresses and impossible ones go through the same Start but need no server.
 */
using System.Text;
using Microsoft.Extensions.Time.Testing;
using Velmora.Engine.Platform;

namespace Velmora.Engine.Tests.Platform;

public sealed class HttpTransferTests : IDisposable
{
    private readonly TestServer server = new();

    public void Dispose()
    {
        server.Dispose();
        AppPaths.Reset();
    }

    [Fact]
    public void A_get_brings_the_body_as_sent_and_headers_in_any_case()
    {
        using var transfer = HttpTransfer.Start(server.Url, headers: new Dictionary<string, string?> { ["X-Name"] = "花" });
        string request = server.Receive();
        // Send makes one Latin-1 byte of each character, so the body is the four bytes 1f 8b 00 ff
        // that Content-Length announces. They are no complete gzip stream, so a transfer that
        // unpacked it could not return them unchanged.
        server.Send("HTTP/1.1 200 OK\r\nX-Status: 12\r\nContent-Encoding: gzip\r\nContent-Length: 4\r\n\r\n\u001f\u008b\0\u00ff");
        Patience.WaitUntil(() => transfer.IsDone);

        Assert.StartsWith("GET /dir/file ", request);
        // The header value travels as UTF-8. The server reads its three bytes as three Latin-1
        // characters, so the expected text is decoded the same way.
        Assert.Contains("X-Name: " + Encoding.Latin1.GetString("花"u8), request);
        Assert.Equal("", transfer.Error);
        Assert.Equal([0x1f, 0x8b, 0, 0xff], transfer.Bytes);
        Assert.Equal("12", transfer.ResponseHeaders["x-status"]);
        Assert.Equal(1, transfer.Progress);
    }

    [Theory]
    [InlineData(null, "application/x-www-form-urlencoded")]
    [InlineData("application/x-msgpack", "application/x-msgpack")]
    public void A_body_makes_it_a_post_which_is_a_form_unless_the_headers_say_otherwise(string? type, string expected)
    {
        var headers = new Dictionary<string, string?>();
        if (type is not null)
            headers["Content-Type"] = type;

        using var transfer = HttpTransfer.Start(server.Url, "a=1"u8.ToArray(), headers);
        string request = server.Receive();

        Assert.StartsWith("POST ", request);
        Assert.Contains($"Content-Type: {expected}\r\n", request);
        // The blank line ends the head, and nothing may follow the body.
        Assert.EndsWith("\r\n\r\na=1", request);
    }

    [Fact]
    public void An_error_answer_fills_the_error_text_and_keeps_its_body()
    {
        using var transfer = HttpTransfer.Start(server.Url);
        server.Receive();
        server.Send("HTTP/1.1 404 Not Found\r\nX-Status: 3\r\nContent-Length: 2\r\n\r\nno");
        Patience.WaitUntil(() => transfer.IsDone);

        Assert.Equal("404 Not Found", transfer.Error);
        Assert.Equal(404, transfer.StatusCode);
        Assert.Equal("no", transfer.Text);
        Assert.Equal("3", transfer.ResponseHeaders["X-Status"]);
    }

    [Fact]
    public void A_body_that_breaks_off_is_an_error_and_no_result()
    {
        using var transfer = HttpTransfer.Start(server.Url);
        server.Receive();
        server.Send("HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\n12345");
        // Five of ten bytes make 0.5. Waiting for them puts the break inside the body and not
        // before it.
        Patience.WaitUntil(() => transfer.Progress == 0.5f);
        server.Close();
        Patience.WaitUntil(() => transfer.IsDone);

        Assert.NotEqual("", transfer.Error);
        // The five bytes that did arrive are not handed out, unlike the complete body of an error
        // answer.
        Assert.Empty(transfer.Bytes);
    }

    [Fact]
    public void Only_silence_ends_a_transfer_however_long_it_takes()
    {
        var time = new FakeTimeProvider();
        using var transfer = HttpTransfer.Start(server.Url, silenceLimit: TimeSpan.FromSeconds(10), time: time);
        server.Receive();
        server.Send("HTTP/1.1 200 OK\r\nContent-Length: 8\r\n\r\n");
        // Seven bytes with 9 seconds after each make 63 seconds, far over the limit of 10, though
        // no single pause reaches it. The wait for Progress comes before the clock moves, or two
        // pauses could count as one silence of 18 seconds.
        for (int sent = 1; sent < 8; sent++)
        {
            server.Send("x");
            Patience.WaitUntil(() => transfer.Progress == sent / 8f);
            time.Advance(TimeSpan.FromSeconds(9));
        }

        Assert.False(transfer.IsDone);
        // Now 9 + 2 = 11 seconds have passed since the last byte.
        time.Advance(TimeSpan.FromSeconds(2));
        Patience.WaitUntil(() => transfer.IsDone);
        Assert.Equal("Nothing came for 10 seconds.", transfer.Error);
    }

    [Fact]
    public void Dispose_aborts_a_running_transfer()
    {
        var transfer = HttpTransfer.Start(server.Url);
        server.Receive();
        transfer.Dispose();

        Patience.WaitUntil(() => transfer.IsDone);
        Assert.NotEqual("", transfer.Error);
    }

    [Fact]
    public void A_file_address_is_a_plain_path()
    {
        // Windows has no question mark in names.
        string path = Path.Combine(AppPaths.Cache, OperatingSystem.IsWindows() ? "100% 花#1.bin" : "100% 花#1?.bin");
        // The encoding adds no byte order mark of its own, so the file has just the one in the
        // string, and Text has to drop it.
        File.WriteAllText(path, "\ufefftext", new UTF8Encoding(false));

        // The path is joined on without escaping. Read as a Uri, its % would begin an escape, # a
        // fragment and ? a query, and the file would not be found.
        using var transfer = HttpTransfer.Start("file://" + path);
        using var missing = HttpTransfer.Start("file://" + path + "x");
        Patience.WaitUntil(() => transfer.IsDone && missing.IsDone);

        Assert.Equal("text", transfer.Text);
        Assert.Equal("", transfer.Error);
        Assert.NotEqual("", missing.Error);
    }

    [Theory]
    [InlineData("not an address")]
    [InlineData("ftp://127.0.0.1/a")]
    public void An_impossible_address_is_an_error_text(string url)
    {
        using var transfer = HttpTransfer.Start(url);
        // Start does not throw for a bad address; the failure arrives through IsDone and Error
        // like any other.
        Patience.WaitUntil(() => transfer.IsDone);
        Assert.NotEqual("", transfer.Error);
    }
}
