/*
 * Runs the download manager against a local storage that fails on demand, and checks what reaches
 * the disk, the caller and the storage. A test first fills the storage's files and chooses its
 * faults, then starts a download and steps the engine until a callback or the outcome says it is
 * done. Counting the storage's requests shows what the manager did unseen: how often it retried,
 * what it took from the cache and whether anything still ran after a failure.
 */
using System.Collections;
using Velmora.Core.Util.Files;
using Velmora.Data.Resources.Downloads;
using Velmora.Data.User;
using Velmora.Engine.Drawing;
using Fault = Velmora.Tests.Downloads.TestStorage.Fault;

namespace Velmora.Tests.Downloads;

public sealed class DownloadManagerTests : DownloadTest
{
    /// <summary>
    /// Its 32 ASCII letters make 32 bytes, the length of an AES-256 key.
    /// </summary>
    private const string Key = "a key that is thirty-two letters";

    private readonly string path = Path.Combine(FileIOManager.TemporaryCachePath, "assets", "a.story", "9f");

    private static DownloadManager Downloads => DownloadManager.Instance;

    [Theory]
    [InlineData(Fault.Cut)]
    [InlineData(Fault.Damaged)]
    [InlineData(Fault.Forbidden)]
    [InlineData(Fault.Missing)]
    [InlineData(Fault.Broken)]
    public void A_failed_download_begins_anew_and_leaves_no_file_when_all_fail(Fault fault)
    {
        Storage.Files["9f"] = "the file"u8.ToArray();
        // Two failures and two retries: the first and second requests fail, the third brings the
        // file.
        int failures = 2;
        Storage.Choose = _ => failures-- > 0 ? fault : Fault.None;
        Assert.True(Download(retry: 2));
        Assert.Equal("the file", File.ReadAllText(path));

        File.Delete(path);
        Storage.Choose = _ => fault;
        Assert.False(Download(retry: 2));
        // Three requests from the first download and three from this one, which are its first try
        // and two retries.
        Assert.Equal(6, Storage.Requests.Count);
        // The whole folder is checked, so a partial file under another name would be found as
        // well.
        Assert.Empty(Directory.GetFiles(Path.GetDirectoryName(path)!));
    }

    [Fact]
    public void The_storage_sees_the_key_and_the_disk_only_what_was_encrypted_with_it()
    {
        Storage.Files["9f"] = "the file"u8.ToArray();

        Assert.True(Download(storageKey: Key, encryptionKey: Key));

        Assert.Contains("customer-key: " + Convert.ToBase64String("a key that is thirty-two letters"u8), Storage.Requests.Single());
        byte[] kept = File.ReadAllBytes(path);
        // The text has 8 bytes but the file 32, so it can't have been written as it came.
        Assert.Equal(32, kept.Length);
        Assert.Equal("the file", FileUtility.BytesToText(
            AesFileCipher.Decrypt(kept, AesFileCipher.InitVector, Key, AesFileCipher.KeyLength.AES_256)));
    }

    /// <summary>
    /// Nothing steps the engine here, so the failure must be reported before DownloadAsset returns,
    /// and the five retries must not delay it.
    /// </summary>
    [Theory]
    [InlineData("file:///etc/hostname")]
    [InlineData("")]
    public void Only_web_addresses_are_downloaded(string url)
    {
        bool hasFailed = false;
        Downloads.DownloadAsset(url, path, new() { Retry = 5 }, onFailed: () => hasFailed = true);
        Assert.True(hasFailed);
    }

    [Fact]
    public void One_file_that_cannot_be_had_ends_the_others()
    {
        // The other three never get an answer, so the outcome can only be done if the missing file
        // ends them.
        Storage.Choose = name => name == "bad" ? Fault.Missing : Fault.Silent;
        var outcome = new Outcome();
        DownloadFileInfo[] files = [.. new[] { "one", "two", "bad", "three" }.Select(Offer)];

        Downloads.StartTask(Downloads.DownloadFiles("a.story", files, outcome, _ => { }));
        StepUntil(() => outcome.IsDone);
        Steps(2);

        Assert.False(outcome.IsSuccess);
        int asked = Storage.Requests.Count;
        Storage.Choose = _ => Fault.None;
        // Exactly one more request may come now; a retry or a waiting file left over from the
        // failed batch would raise the count. The storage has no "9f" here and sends an empty
        // file, which counts as a success.
        Assert.True(Download());
        Assert.Equal(asked + 1, Storage.Requests.Count);
    }

    [Fact]
    public void A_storage_that_fails_is_not_asked_for_every_file_first()
    {
        Storage.Choose = _ => Fault.Broken;
        var outcome = new Outcome();

        Downloads.StartTask(Downloads.DownloadFiles("a.story", [.. Enumerable.Range(0, 60).Select(i => Offer($"{i}"))], outcome, _ => { }));
        // Makes each frame last at least 20 ms, time enough for failures to arrive between two
        // steps. The batch must still stop long before it has asked for all 60 files.
        Downloads.StartTask(Dawdle());
        StepUntil(() => outcome.IsDone);

        Assert.InRange(Storage.Requests.Count, 4, 25);

        // Answers also come while the frame is under way.
        static IEnumerator Dawdle()
        {
            while (true)
            {
                Thread.Sleep(20);
                yield return null;
            }
        }
    }

    [Fact]
    public void Progress_never_runs_backwards()
    {
        Storage.Files["one"] = new byte[300_000];
        Storage.Files["two"] = new byte[300_000];
        int cuts = 2;
        // The first two requests, whichever file they are for, break off after 150,000 of 300,000
        // bytes. Their retries start from nothing, yet the reported progress must not fall.
        // Answers run on several threads, hence the interlocked count.
        Storage.Choose = _ => Interlocked.Decrement(ref cuts) >= 0 ? Fault.Cut : Fault.None;
        var outcome = new Outcome();
        List<float> progress = [];

        Downloads.StartTask(Downloads.DownloadFiles("a.story", [Offer("one"), Offer("two")], outcome, progress.Add));
        StepUntil(() => outcome.IsDone);

        Assert.True(outcome.IsSuccess);
        Assert.Equal(progress.Order(), progress);
    }

    [Fact]
    public void What_is_no_picture_is_neither_shown_nor_kept()
    {
        string url = Storage.Url("mira.png");
        // The storage sends this with status 200 and a matching checksum, so only reading it as a
        // picture can reveal that it is none.
        Storage.Files["mira.png"] = "<html>Log in first</html>"u8.ToArray();
        Assert.Null(DownloadPicture(url));
        Assert.False(DownloadManager.IsCached(url));

        Storage.Files["mira.png"] = File.ReadAllBytes(Path.Combine(Resources.Folder, "Pictures/Icons/Gem.png"));
        Assert.NotNull(DownloadPicture(url));
        Storage.Choose = _ => Fault.Missing;
        // The storage no longer has the picture, so this one comes from the cache.
        Assert.NotNull(DownloadPicture(url));

        // At 301 hours the cached copy is too old to use, and the storage answers 404, so no
        // picture is left.
        File.SetLastWriteTimeUtc(DownloadManager.GetCachePath(url), Clock.UtcNow.AddHours(-301));
        Assert.Null(DownloadPicture(url));
    }

    private bool Download(int retry = 0, string storageKey = "", string encryptionKey = "")
    {
        var outcome = new Outcome();
        Downloads.DownloadAsset(
            Storage.Url("9f"),
            path,
            new() { Retry = retry, StorageKey = storageKey, EncryptionKey = encryptionKey },
            outcome.Succeed,
            outcome.Fail);
        StepUntil(() => outcome.IsDone);
        return outcome.IsSuccess;
    }

    /// <summary>
    /// Gives null when the download fails, since the failure callback only ends the wait.
    /// </summary>
    private Texture? DownloadPicture(string url)
    {
        Texture? picture = null;
        bool isDone = false;
        Downloads.DownloadTexture(url, new(), loaded => (picture, isDone) = (loaded, true), () => isDone = true);
        StepUntil(() => isDone);
        return picture;
    }
}
