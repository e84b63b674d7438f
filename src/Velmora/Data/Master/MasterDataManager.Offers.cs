using Velmora.Data.Master.Products;
using Velmora.Data.Resources.Downloads;
using Velmora.Data.User;
using Velmora.Wire;

namespace Velmora.Data.Master;

// What the server offers on demand: files, products, older editions and found stories.
public sealed partial class MasterDataManager
{
    /// <summary>The files that were asked for last, by their hashes.</summary>
    public IReadOnlyDictionary<string, DownloadFileInfo> PlovraResourceResponseData { get; private set; } = new Dictionary<string, DownloadFileInfo>();

    public ShopProductListResponse ShopProductResponseData { get; private set; } = new();

    /// <summary>Whether there are endings to choose from in the story that is played. Until the server has told, there may be.</summary>
    public bool HasEndings { get; private set; } = true;

    /// <summary>What the last search has found.</summary>
    public IReadOnlyList<PlovraSearchItem> PlovraSearchResponseData { get; private set; } = [];

    public void ResponsePlovraResource(WireValue value) =>
        PlovraResourceResponseData = value.AsListOf(DownloadFileInfo.Unpack).ToDictionary(file => file.Hash);

    public void ResponseShopProductList(WireValue value) =>
        ShopProductResponseData = ShopProductResponseData with { ProductList = value.AsListOf(ShopProductData.Unpack) };

    public void ResponseExchangeProductList(WireValue value) =>
        ShopProductResponseData = ShopProductResponseData with { ExchangeProductList = value.AsListOf(AssetExchangeData.Unpack) };

    /// <summary>Takes the story's endings. A single one is no choice.</summary>
    public void ResponseEndingList(WireValue value) =>
        HasEndings = value.IsMap && value.Find("endings") is { IsList: true } endings && endings.AsList()!.Count > 1;

    /// <summary>Takes what a story sells, and how much of it the player has. What it has stopped selling costs nothing.</summary>
    public void ResponseLocalProductList(WireValue value)
    {
        List<(LocalProductData, int)> offers = value.AsListOf(entry => (LocalProductData.Unpack(entry), LocalProductData.UnpackOwned(entry)));
        LocalProducts.Clear();
        foreach ((LocalProductData product, int owned) in offers)
        {
            LocalProducts[product.ID] = product;
            if (UserDataManager.FindInstance() is { } user)
                user.LocalProducts[product.ID] = owned;
        }
    }

    /// <summary>Takes what a search has found: a list within a list, of which only the first counts.</summary>
    public void ResponsePlovraSearch(WireValue value) =>
        PlovraSearchResponseData = value.AsListOf(found => found).FirstOrDefault()?.AsListOf(PlovraSearchItem.Unpack) ?? [];

    /// <summary>Adds older editions to the stories that they belong to.</summary>
    public void ResponseArchivedManifest(WireValue value)
    {
        foreach (ManifestData edition in ManifestData.Unpack(value))
            GetPlovraMasterData(edition.plovra_id)?.ManifestList.Add(edition);
    }
}
