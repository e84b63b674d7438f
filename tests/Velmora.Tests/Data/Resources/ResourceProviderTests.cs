using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using Velmora.Data.Resources;
using Velmora.Data.Resources.Packs;
using Velmora.Data.Stories;
using Velmora.Data.User;
using Velmora.Engine.Tests;
using Velmora.Tests.Downloads;

namespace Velmora.Tests.Data.Resources;

public sealed class ResourceProviderTests : EngineTest
{
    private ScenarioManifest? manifest = new()
    {
        Package = "com.example.story",
        Episodes =
        [
            new()
            {
                Chapters =
                [
                    new()
                    {
                        Assets =
                        [
                            new() { Path = "script/1.txt", Hash = "aa11" },
                            new() { Path = "missing.png", Hash = "bb22" },
                            new() { Path = "escape", Hash = "../../secret" },
                        ],
                    },
                ],
            },
        ],
    };

    public ResourceProviderTests() => ResourceProvider.Provider = new StoryPackageResourceProvider(() => manifest);

    [Theory]
    [InlineData("616263", "abc")]
    [InlineData("EFBBBF616263", "abc")]
    [InlineData("FEFF0041", "A")]
    [InlineData("EFBB", "\uFFFD")]
    [InlineData("", "")]
    public void Text_is_read_by_its_byte_mark(string bytes, string text)
    {
        FileIOManager.Write(StoryFiles.AssetPath("com.example.story", "aa11")!, Convert.FromHexString(bytes));
        Assert.Equal(text, ResourceProvider.LoadText("script/1.txt"));
    }

    [Theory]
    [InlineData("One.", true)]
    [InlineData("Une.", false)]
    public void A_file_that_its_name_does_not_fit_is_fetched_anew(string found, bool stays)
    {
        string digest = Convert.ToHexStringLower(SHA256.HashData("One."u8));
        manifest!.FindAsset("script/1.txt")!.Hash = digest;
        FileIOManager.Write(StoryFiles.AssetPath("com.example.story", digest)!, Encoding.UTF8.GetBytes(found));

        ResourceProvider.Distrust("script/1.txt");

        Assert.Equal(stays, ResourceProvider.Has("script/1.txt"));
    }

    [Fact]
    public void Names_lead_through_the_manifest_or_stay_inside_the_cache()
    {
        string cached = Path.Combine(FileIOManager.TemporaryCachePath, "cache", "picture");
        string secret = Path.Combine(FileIOManager.PersistentDataPath, "secret");
        FileIOManager.Write(cached, "picture"u8);
        FileIOManager.Write(secret, "secret"u8);
        FileIOManager.Write(Path.Combine(FileIOManager.TemporaryCachePath, "assets", "secret"), "secret"u8);

        Assert.Equal("picture", ResourceProvider.LoadText(cached));
        Assert.Null(ResourceProvider.LoadText(secret));
        Assert.Null(ResourceProvider.LoadText(Path.Combine(FileIOManager.TemporaryCachePath, "..", "..", "data", "app", "secret")));
        Assert.Null(ResourceProvider.LoadText("escape"));
        Assert.Null(ResourceProvider.LoadText("missing.png"));
        Assert.Null(ResourceProvider.LoadText(""));

        manifest = null;
        Assert.Null(ResourceProvider.LoadText("script/1.txt"));
        Assert.Equal("picture", ResourceProvider.LoadText(cached));
    }

    [Fact]
    public void The_game_serves_the_package_that_runs()
    {
        ResourceProvider.Provider = null;
        GameManager game = Make<GameManager>();
        game.LoadComponents();
        game.Engine!.Manifest = manifest;
        FileIOManager.Write(StoryFiles.AssetPath("com.example.story", "aa11")!, "script"u8);

        Assert.Equal("script", ResourceProvider.LoadText("script/1.txt"));
    }

    [Fact]
    public void A_packed_file_is_served_with_its_meta()
    {
        var pack = new MemoryStream();
        new AssetPackWriter { Meta = new Dictionary<string, string> { ["fps"] = "12" } }.Write(pack, "any", "text"u8.ToArray());
        FileIOManager.Write(StoryFiles.AssetPath("com.example.story", "aa11")!, pack.ToArray());
        AssetMeta.SetSource((IAssetMetaSource)ResourceProvider.Provider!);

        Assert.Null(AssetMeta.GetAssetMeta("script/1.txt"));
        Assert.Equal("text", ResourceProvider.LoadText("script/1.txt"));
        Assert.Equal(12, AssetMeta.GetAssetMeta("script/1.txt")!.GetInt("fps", 0));
    }

    [Fact]
    public void A_zip_archive_serves_a_whole_story()
    {
        var archive = new MemoryStream();
        using (var zip = new ZipArchive(archive, ZipArchiveMode.Create, leaveOpen: true, Encoding.UTF8))
        {
            foreach (string name in new[] { "Script/海.txt", "script/海.txt" })
            {
                using Stream entry = zip.CreateEntry(name).Open();
                entry.Write(Encoding.UTF8.GetBytes(name));
            }
        }

        using var provider = new ZipResourceProvider(archive);
        ResourceProvider.Provider = provider;

        Assert.Equal("Script/海.txt", ResourceProvider.LoadText("script/海.TXT"));
        Assert.Null(ResourceProvider.LoadText("./script/海.txt"));
        Assert.ThrowsAny<SystemException>(() => new ZipResourceProvider(new MemoryStream("no archive"u8.ToArray())));
    }

    [Fact]
    public void A_preview_takes_its_files_from_a_folder_or_the_web_plain_or_packed()
    {
        var pack = new MemoryStream();
        new AssetPackWriter { Meta = new Dictionary<string, string> { ["fps"] = "12" } }.Write(pack, "any", "packed"u8.ToArray());
        string folder = Path.Combine(FileIOManager.PersistentDataPath, "preview/");
        FileIOManager.Write(folder + "script/1.txt", "plain"u8);
        FileIOManager.Write(folder + "script/2.qadp", pack.ToArray());
        var storage = new TestStorage();
        storage.Files["script/2.qadp"] = pack.ToArray();
        storage.Choose = name => storage.Files.ContainsKey(name) ? TestStorage.Fault.None : TestStorage.Fault.Missing;
        var provider = new UrlPackResourceProvider();
        ResourceProvider.Provider = provider;

        UrlPackResourceProvider.UrlPrefix = folder;
        Assert.Equal("plain", ResourceProvider.LoadText("script/1.txt"));
        Assert.Equal(0, provider.GetAssetMeta("script/1.txt")!.GetInt("fps", 0));
        Assert.Null(ResourceProvider.LoadText("script/3.txt"));
        Assert.Null(provider.GetAssetMeta("script/3.txt"));

        foreach (string prefix in new[] { folder, storage.Url("") })
        {
            UrlPackResourceProvider.UrlPrefix = prefix;
            Assert.Equal("packed", ResourceProvider.LoadText("script/2.txt"));
            Assert.Equal(12, provider.GetAssetMeta("script/2.txt")!.GetInt("fps", 0));
        }
    }

    [Fact]
    public void A_preview_has_what_the_story_takes_over_from_another_one()
    {
        string stories = Path.Combine(FileIOManager.PersistentDataPath, "stories/");
        FileIOManager.Write(stories + "first/manifest.xml", "<manifest><share story='other' paths='chara sound/a.ogg'/></manifest>"u8);
        FileIOManager.Write(stories + "first/chara/bit.json", "own"u8);
        foreach (string file in new[] { "chara/bit.json", "chara/kay.json", "sound/a.ogg", "sound/b.ogg" })
            FileIOManager.Write($"{stories}other/{file}", "shared"u8);

        UrlPackResourceProvider.UrlPrefix = stories + "first/";
        ResourceProvider.Provider = new UrlPackResourceProvider();
        Assert.Equal(
            ["own", "shared", "shared", null],
            new[] { "chara/bit.json", "chara/kay.json", "sound/a.ogg", "sound/b.ogg" }.Select(ResourceProvider.LoadText));
    }
}
