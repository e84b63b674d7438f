using System.Net.Http.Headers;
using System.Text.Json;
using BenchmarkDotNet.Attributes;
using Velmora.Tests.LocalServer;
using Velmora.Wire;

namespace Velmora.Bench;

/// <summary>The local server in its own process, as a game reaches it.</summary>
public class ServerBenchmarks
{
    private static readonly (string, WireValue)[] Place = [("plovra_id", "1"), ("episode_id", "1"), ("chapter_id", "1")];

    private readonly HttpClient http = new();
    private readonly byte[] chapterStart = Batch("050031", "020001", "050001", "080001", "010009", "050019");
    private readonly byte[] progress = Batch("050020");
    private DirectoryInfo folder = null!;
    private ServerProcess server = null!;

    [GlobalSetup]
    public void Start()
    {
        folder = Directory.CreateTempSubdirectory("velmora-bench-");
        server = ServerProcess.Start(Path.Combine(folder.FullName, "server.db"));
        var form = new Dictionary<string, string> { ["grant_type"] = "password", ["username"] = "bench", ["password"] = "bench" };
        HttpResponseMessage answer = http.PostAsync($"{server.Address}/oauth/token", new FormUrlEncodedContent(form)).Result;
        using JsonDocument json = JsonDocument.Parse(answer.Content.ReadAsStream());
        http.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("Bearer", json.RootElement.GetProperty("access_token").GetString());
    }

    [GlobalCleanup]
    public void End()
    {
        server.Dispose();
        folder.Delete(recursive: true);
    }

    [Benchmark(Description = "A batch that begins a chapter")]
    public void BeginChapter() => Send(chapterStart);

    [Benchmark(Description = "A batch that keeps the reader's place")]
    public void KeepPlace() => Send(progress);

    [Benchmark(Description = "Starting one more server, until it answers")]
    public void StartAnother()
    {
        using ServerProcess another = ServerProcess.Start(Path.Combine(folder.FullName, "another.db"));
        http.GetAsync($"{another.Address}/nothing").Result.Dispose();
    }

    private static byte[] Batch(params string[] ids) =>
        WireFormat.Write(WireValue.List(ids.Select(id => WireValue.Map(Place.Prepend(("id", id))))));

    private void Send(byte[] batch)
    {
        using HttpResponseMessage answer = http.PostAsync($"{server.Address}/api", new ByteArrayContent(batch)).Result;
        if (answer.Headers.GetValues("X-Status").Single() != "1")
            throw new InvalidOperationException("The server refuses the batch.");
    }
}
