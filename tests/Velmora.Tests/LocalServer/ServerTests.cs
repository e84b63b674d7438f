using System.Net;
using System.Text;
using Velmora.Wire;
using static Velmora.Tests.LocalServer.Player;

namespace Velmora.Tests.LocalServer;

public sealed class ServerTests : IDisposable
{
    private static readonly (string, WireValue)[] Chapter = [("plovra_id", "1"), ("episode_id", "1"), ("chapter_id", "1")];

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("velmora-server-");

    private string Data => Path.Combine(folder.FullName, "server.db");

    public void Dispose() => folder.Delete(recursive: true);

    [Fact]
    public async Task A_game_finds_its_story_and_all_of_its_files()
    {
        using ServerProcess server = ServerProcess.Start(Data);
        var player = new Player("reader");
        await player.SignIn(server.Address);

        WireValue offer = (await player.Send(new Line("020008"))).Find("020008")!.AsList()![0];
        WireValue story = (await player.Send(new Line("020001", ("package_name", offer.Find("package_name")!)))).Find("020001")!;
        WireValue edition = story.Find("manifest_list")!.AsList()![0];
        string address = edition.Find("url")!.AsText()!;
        Assert.Equal(HttpStatusCode.Forbidden, (await player.Get(address)).StatusCode);

        string key = Convert.ToBase64String(Encoding.UTF8.GetBytes(edition.Find("key")!.AsText()!));
        HttpResponseMessage manifest = await player.Get(address, ("x-amz-server-side-encryption-customer-key", key));
        string[] hashes = [.. System.Xml.Linq.XDocument.Parse(await manifest.Content.ReadAsStringAsync())
            .Descendants("asset").Select(asset => asset.Attribute("hash")!.Value).Distinct()];
        WireValue files = (await player.Send(new Line("020002", ("hash_list", WireValue.List(hashes)), ("plovra_id", 1)))).Find("020002")!;
        Assert.Equal(hashes, files.AsList()!.Select(file => file.AsList()![2].AsText()));

        foreach (WireValue file in files.AsList()!)
        {
            byte[] content = await (await player.Get(file.AsList()![0].AsText()!)).Content.ReadAsByteArrayAsync();
            Assert.Equal(file.AsList()![2].AsText(), Convert.ToHexStringLower(System.Security.Cryptography.SHA256.HashData(content)));
        }
    }
}
