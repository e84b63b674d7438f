/*
 * Checks that a masked picture and its frame show and hide together while pictures are downloaded,
 * replaced or refused. The mask downloader sits on the frame's object and drives a raw image
 * downloader; the tests load through the mask and read both parts' visibility through Seen.
 */
using Velmora.Engine.UI;
using Velmora.UI.Framework.Widgets.Pictures;
using Fault = Velmora.Tests.Downloads.TestStorage.Fault;

namespace Velmora.Tests.Downloads;

public sealed class PictureDownloaderTests : DownloadTest
{
    /// <summary>
    /// Field initializers run before the base constructor, so both exist before the download
    /// manager does; the mask is added after it.
    /// </summary>
    private readonly Image frame = Make<Image>();
    private readonly RawImageDownloader picture = Make<RawImageDownloader>();
    private readonly MaskImageDownloader mask;

    public PictureDownloaderTests()
    {
        mask = frame.SceneObject.AddComponent<MaskImageDownloader>();
        mask.Image = picture;
        Storage.Files["gem.png"] = Storage.Files["coin.png"] = File.ReadAllBytes(Path.Combine(Resources.Folder, "Pictures/Icons/Gem.png"));
    }

    private (bool Picture, float Frame) Seen => (picture.Enabled, frame.Color.A);

    [Fact]
    public void A_frame_appears_with_its_picture_and_both_stay_when_the_next_cannot_be_had()
    {
        Assert.Equal((false, 0), Seen);
        Load("gem.png");
        Assert.Equal((true, 1), Seen);
        object? shown = picture.Texture;

        Storage.Choose = _ => Fault.Missing;
        mask.LoadImage(Storage.Url("coin.png"), () => Assert.Fail("It can't be had."));
        // One request for the gem and six for the coin, which is tried until its retries are used
        // up. The further steps let the last failure take effect.
        StepUntil(() => Storage.Requests.Count == 7);
        Steps(10);
        Assert.Equal((true, 1), Seen);
        Assert.Same(shown, picture.Texture);

        Load("gem.png");
        // The count stays at 7 because the gem now comes from the cache.
        Assert.Equal(7, Storage.Requests.Count);
    }

    [Fact]
    public void A_picture_that_is_no_longer_wanted_does_not_show()
    {
        Storage.Choose = name => name == "coin.png" ? Fault.Silent : Fault.None;
        bool isLoaded = false;
        mask.LoadImage(Offer("gem.png"), () => isLoaded = true);
        mask.LoadImage(Storage.Url("coin.png"));
        // The replaced load still calls back, which shows that the gem arrived and was held back.
        // The coin never gets an answer, so nothing else can show.
        StepUntil(() => isLoaded);

        Assert.Equal((false, 0), Seen);
    }

    private void Load(string name)
    {
        bool isLoaded = false;
        mask.LoadImage(Storage.Url(name), () => isLoaded = true);
        StepUntil(() => isLoaded);
    }
}
