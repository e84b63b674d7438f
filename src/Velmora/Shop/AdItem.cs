using System.Numerics;
using Velmora.Data.Master;
using Velmora.Data.Master.Products;
using Velmora.Data.Resources.Downloads;
using Velmora.Data.User;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Layout;
using Velmora.UI.Framework;
using Velmora.UI.Game;

namespace Velmora.Shop;

/// <summary>A banner for another story: one of those that the server names, the weightier the more often.</summary>
public sealed class AdItem : HXUIComponent
{
    /// <summary>The most that a picture may take.</summary>
    private static readonly Vector2 PictureRoom = new(210, 116);

    private AdData? selectedAd;

    /// <summary>All of the banner but its picture, which comes later.</summary>
    public SceneObject? Banner { get; set; }

    public Image? Picture { get; set; }

    public Label? Title { get; set; }

    public Label? Detail { get; set; }

    public override void Init()
    {
        Banner!.IsActive = Picture!.SceneObject.IsActive = false;
        selectedAd = Choose(UserDataManager.FindInstance()?.AdDataList ?? []);
        if (selectedAd is not { } ad)
            return;

        Banner.IsActive = true;
        Title.SetText(MasterDataManager.I18N(ad.Title ?? ""));
        Detail.SetText(MasterDataManager.I18N(ad.Detail ?? ""));
        if (ad.Image is { Length: > 0 } address)
            DownloadManager.Instance.DownloadTexture(address, new DownloadOptions { Retry = 5 }, picture => Show(ad, picture));
    }

    private static AdData? Choose(List<AdData> ads)
    {
        int drawn = Random.Shared.Next(1, Math.Max(1, ads.Sum(ad => ad.Weight)) + 1);
        int passed = 0;
        return ads.Find(ad => (passed += ad.Weight) >= drawn && !string.IsNullOrEmpty(ad.PackageName)) ?? ads.FirstOrDefault();
    }

    /// <summary>The banner may be gone by now, or show something else.</summary>
    private void Show(AdData ad, Texture picture)
    {
        if (this.Alive() is null || ad != selectedAd)
            return;

        Picture!.Sprite = new Sprite(picture);
        StoryPicture.Fit(Picture, PictureRoom);
        LayoutElement place = Picture.SceneObject.GetOrAddComponent<LayoutElement>();
        (place.Width, place.Height) = (Picture.Layout.Size.X, Picture.Layout.Size.Y);
        Picture.SceneObject.IsActive = true;
    }

    private void OnClickAd()
    {
        if (selectedAd?.Url is { } address)
            Browser.Open(address);
    }
}
