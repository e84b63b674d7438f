/*
 * Plays a downloaded story through the real scenes, with a local file storage and a fake API
 * server behind them. The constructor brings up the title, swaps the API manager for the fake and
 * publishes a first edition; each test then calls Play and lets the reader tap on until an
 * expected line has been read. Publish writes the scripts and manifest into the storage and enters
 * the edition in the story's master data. What was fetched is judged by the names in the storage's
 * requests, what was kept by playing again.
 */
using System.Security.Cryptography;
using System.Text;
using Velmora.Core.Constants;
using Velmora.Core.Util.Files;
using Velmora.Data.Master;
using Velmora.Data.Resources.Downloads;
using Velmora.Data.User;
using Velmora.Engine.Tests;
using Velmora.Server;
using Velmora.Tests.Server;
using Velmora.Tests.Stories;
using Velmora.UI.Dialogs;
using Velmora.UI.Game;
using Velmora.Wire;
using Fault = Velmora.Tests.Downloads.TestStorage.Fault;

namespace Velmora.Tests.Downloads;

/// <summary>A story from the server, from the start of its chapter to what the player reads.</summary>
public sealed class DownloadedStoryTests : EngineTest
{
    private const string Package = "a.story";

    private readonly TestStorage storage;
    private readonly StoryReader reader;
    private readonly FakeServer server;
    private readonly PlovraMasterData story = new() { PlovraId = 3, PackageName = Package };

    public DownloadedStoryTests()
    {
        storage = new TestStorage();
        reader = new StoryReader(Tap, Wait) { Patience = Patience.Limit };
        GlobalSceneManager.StartScene = SceneNames.Title;
        Scenes.Load(SceneNames.Global);
        // The title must be up before the API manager is replaced, because loading the scenes is
        // what sets up the managers used below.
        reader.WaitUntil(() => Scenes.FindObject("TitlePage") is not null);
        ApiManager.Instance.Destroy();
        Step();
        server = GameManager.Instance.SceneObject.AddComponent<FakeServer>();
        server.Answer = Answer;
        // The scripts name their speaker "keeper"; this nickname is why the reader sees "Orrin:
        // One." A line with empty brackets has no speaker and reads ": Two."
        Write("canvas", """<canvas><character name="keeper" nickname="Orrin"/></canvas>""");
        Write("stage.xml", """<canvas w="828" h="1472"><layer name="sky" camera="background"/></canvas>""");
        Publish(serial: 1, "(keeper) One.\n() Two.", "() Three.");
    }

    [Fact]
    public void A_chapter_arrives_before_it_begins_and_then_never_again()
    {
        Play();
        reader.ReadUntil(() => reader.Read.Contains("Orrin: One."));
        // The second chapter's script, chapter2.1, is offered too but must not be fetched yet.
        Assert.Equal(["canvas", "chapter1.1", "manifest1", "stage.xml"], Asked.Order());

        // From here each request would fail, so the second start can only work with what is on the
        // disk.
        storage.Choose = _ => Fault.Broken;
        Play();
        reader.ReadUntil(() => reader.Read.Contains(": Two."));
        Assert.Equal(4, Asked.Count());
    }

    [Theory]
    [InlineData("chapter1.1", Fault.Damaged)]
    [InlineData("manifest1", Fault.Cut)]
    public void A_player_whose_chapter_does_not_arrive_leaves_or_tries_again(string file, Fault fault)
    {
        storage.Choose = name => name == file ? fault : Fault.None;
        Play();
        // The first dialog's "ok" tries again and fails again, as the fault is still chosen;
        // "cancel" on the second leads back to the title.
        reader.Press("ok");
        reader.Press("cancel");
        reader.WaitUntil(() => Scenes.FindObject("TitlePage") is not null);

        Play();
        reader.WaitUntil(() => GameUIManager.FindInstance() is not null && GameUIManager.IsShowModal<ModalMessage>());

        // What has just appeared takes no tap from a finger that was tapping before.
        for (int i = 0; i < 20; i++)
            Wait();

        // The storage recovers only once the dialog is up, so it is the retry behind "ok" that
        // brings the chapter, not the first attempt.
        storage.Choose = _ => Fault.None;
        reader.Press("ok");
        reader.ReadUntil(() => reader.Read.Contains("Orrin: One."));
    }

    [Fact]
    public void A_newer_edition_begins_the_chapter_anew_with_what_it_began_with()
    {
        Play();
        reader.ReadUntil(() => reader.Read.Contains("Orrin: One."));
        // Sets and saves a chapter flag under the first edition. The new edition must take it back
        // to 0, or the chapter would count twice what happens in it.
        GameManager.Instance.SetSystemScenarioFlag("CFLG_counted = 1");
        GameManager.Instance.SaveGame(shouldUpdateSyncPoint: true);

        Publish(serial: 2, "() New.\n() Newer.");
        Play();
        reader.ReadUntil(() => reader.Read.Contains(": Newer."));

        UserSaveData save = GameManager.Instance.LoadedSaveData!;
        Assert.Equal((2, 0), (save.Serial, save.ChapterFlags.Get("CFLG_counted")));
        Assert.Contains(server.Batches, batch => batch.Contains("050035"));
    }

    [Fact]
    public void A_damaged_manifest_on_the_disk_is_fetched_anew()
    {
        Play();
        reader.ReadUntil(() => reader.Read.Count == 1);
        // Only the manifest is spoiled. It must be noticed when read and fetched a second time,
        // instead of stopping the story.
        File.WriteAllText(StoryManifests.GetPath(Package, "manifest1")!, "damaged");

        Play();
        reader.ReadUntil(() => reader.Read.Count == 2);
        Assert.Equal(2, Asked.Count(name => name == "manifest1"));
    }

    [Fact]
    public void A_manifest_with_another_content_than_its_name_says_is_fetched_anew()
    {
        byte[] manifest = storage.Files["manifest1"];
        // "manifest1" is accepted in the other tests though it is no digest of its content, so
        // this test needs a manifest named by its real SHA-256.
        string name = Convert.ToHexStringLower(SHA256.HashData(manifest));
        storage.Files[name] = manifest;
        ManifestData edition = story.ManifestList[^1];
        (edition.hash, edition.url) = (name, storage.Url(name));
        // Still a well-formed manifest, and encrypted below with the edition's own key. Decrypting
        // and parsing it both succeed, so only the digest gives it away.
        byte[] other = Encoding.UTF8.GetBytes(Encoding.UTF8.GetString(manifest).Replace("script0", "script1", StringComparison.Ordinal));
        FileIOManager.Write(
            StoryManifests.GetPath(Package, name)!,
            AesFileCipher.Encrypt(other, AesFileCipher.InitVector, edition.encryption_key!, AesFileCipher.KeyLength.AES_256));

        Play();
        reader.ReadUntil(() => reader.Read.Contains("Orrin: One."));
        // The name was never requested before Play, so one request for it proves that the copy on
        // the disk was refused.
        Assert.Contains(name, Asked);
    }

    /// <summary>
    /// A request begins like "GET /manifest1 HTTP/1.1", so its second word without the slash is the
    /// file's name.
    /// </summary>
    private IEnumerable<string> Asked => storage.Requests.Select(request => request.Split(' ')[1].TrimStart('/'));

    /// <summary>Goes on with the story where the server says: at its first chapter.</summary>
    private void Play()
    {
        UserSaveData save = GameManager.LoadSaveDataCreateIfMissing(3, 1, 1);
        // A chapter id of 0 marks a save that has not begun. It is set to the first command and
        // written with its backup; a later Play finds it begun and leaves its place alone.
        if (save.ChapterId == 0)
        {
            (save.StoryId, save.ChapterId, save.CommandId) = (1, 1, 1);
            GameManager.WriteData(save);
            GameManager.WriteBackupData(save);
        }

        GameManager.Instance.SetPackageName(Package, isSolo: true);
        GameManager.Instance.StartGame(story, save, null);
    }

    /// <summary>
    /// Publishes an edition with one chapter for each script. Chapter ids count from 1 but script
    /// paths from 0: the first script of serial 2 is stored as chapter2's neighbour "chapter1.2",
    /// with id 1 and path script0. The canvas and stage keep their names in all editions, so only
    /// scripts and manifest are new.
    /// </summary>
    private void Publish(int serial, params string[] scripts)
    {
        string chapters = string.Concat(scripts.Index().Select(chapter =>
        {
            string hash = $"chapter{chapter.Index + 1}.{serial}";
            Write(hash, chapter.Item);
            return $"""
                <chapter id="{chapter.Index + 1}" path="script{chapter.Index}" canvas="stage.xml"><assets><asset hash="{hash}" path="script{chapter.Index}"/>
                <asset hash="canvas" path="canvas"/><asset hash="stage.xml" path="stage.xml"/></assets></chapter>
                """;
        }));
        Write($"manifest{serial}", $"""
            <manifest package="{Package}" version="{serial}"><engine version="1"/>
            <episodes><episode id="1"><chapters>{chapters}</chapters></episode></episodes></manifest>
            """);
        // The serial and the manifest entry belong together. Older entries stay in the list, so
        // the newest is the last.
        story.Serial = serial;
        story.ManifestList.Add(new()
        {
            serial = serial,
            plovra_id = 3,
            hash = $"manifest{serial}",
            url = storage.Url($"manifest{serial}"),
            encryption_key = "a key that is thirty-two letters",
        });
    }

    private void Write(string name, string text) => storage.Files[name] = Encoding.UTF8.GetBytes(text);

    /// <summary>Offers every file there is.</summary>
    private WireValue Answer(string batch) => !batch.Contains("020002") ? WireValue.Map() : WireValue.Map(("020002", WireValue.List(
        storage.Files.Keys.Select(name => WireValue.List([storage.Url(name), name, name, "", 1])))));

    /// <summary>
    /// Sleeps a moment of real time so that the storage's threads can answer, then moves the game
    /// on by 0.1 seconds.
    /// </summary>
    private void Wait()
    {
        Thread.Sleep(1);
        Step(0.1f);
    }
}
