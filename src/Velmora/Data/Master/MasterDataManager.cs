using System.Globalization;
using System.Text;
using Velmora.Core.Util.Files;
using Velmora.Data.User;
using Velmora.Debug.Preview;
using Velmora.Wire;

namespace Velmora.Data.Master;

/// <summary>
/// What the server offers to every player: stories, languages and their texts, prices, settings. Questions can be asked at any
/// time, also before there is a manager; the server's answers go to the one that lives.
/// </summary>
public sealed partial class MasterDataManager : SingletonComponent<MasterDataManager>
{
    private const string VersionConstant = "constants_version";

    /// <summary>The row of the first page that begins with the story played last.</summary>
    private const string OwnGroup = "VELMORA_TITLE";

    private readonly OrderedDictionary<int, PlovraMasterData> plovras = [];
    private readonly Dictionary<int, EpisodeMasterData> episodes = [];

    /// <summary>The server's settings for the game, by name.</summary>
    public OrderedDictionary<string, string> ConstantList { get; private set; } = new(StringComparer.Ordinal);

    /// <summary>The rows of stories on the first page.</summary>
    public List<TopPlovraGroup> TopPlovraList { get; private set; } = [];

    /// <summary>What can be bought within stories, by its number.</summary>
    public OrderedDictionary<int, LocalProductData> LocalProducts { get; } = [];

    public static string ConstantsPath => Path.Combine(FileIOManager.TemporaryCachePath, "ms", "constants");

    /// <summary>A whole number among the constants, or the default when there is none that reads as one.</summary>
    public static int GetIntConstant(string name, int defaultValue) =>
        int.TryParse(FindConstant(name), NumberStyles.Integer, CultureInfo.InvariantCulture, out int value) ? value : defaultValue;

    public static string GetStringConstant(string name, string defaultValue) => FindConstant(name) ?? defaultValue;

    public static double GetDoubleConstant(string name, double defaultValue) =>
        double.TryParse(FindConstant(name), NumberStyles.Float, CultureInfo.InvariantCulture, out double value) ? value : defaultValue;

    public static PlovraMasterData? GetPlovraMasterData(int plovraId) => FindInstance()?.plovras.GetValueOrDefault(plovraId);

    public static PlovraMasterData? GetPlovraMasterData(string? packageName) =>
        FindInstance()?.plovras.Values.FirstOrDefault(plovra => plovra.PackageName == packageName);

    public static EpisodeMasterData? GetEpisodeMasterData(int episodeId) => FindInstance()?.episodes.GetValueOrDefault(episodeId);

    /// <summary>What an episode's script calls by a name; none when it costs nothing. Another story may sell something of that name.</summary>
    public static LocalProductData? GetLocalProduct(int episodeId, string key)
    {
        int? story = GetPlovraMasterData(AppUtility.GetPackageName())?.PlovraId;
        return FindInstance()?.LocalProducts.Values.FirstOrDefault(product =>
            product.EpisodeId == episodeId && product.Key == key && product.PlovraId == (story ?? product.PlovraId));
    }

    public static bool IsPurchasedProduct(int episodeId, string key) =>
        GetLocalProduct(episodeId, key) is { } product && UserDataManager.FindInstance()?.GetLocalProductNum(product) > 0;

    /// <summary>Takes the constants that the last run has kept; one damaged file of them is fetched anew at the next login.</summary>
    public void LoadConstants()
    {
        if (EditorInteractManager.IsInEditorMode)
            return;

        FileIOManager.ReadCached(ConstantsPath, bytes => ConstantList =
            JsonHelper.Parse<OrderedDictionary<string, string>>(FileUtility.BytesToText(bytes))
            ?? throw new InvalidDataException("It holds no constants."));
    }

    /// <summary>Takes all constants; an empty answer says that they are still the same.</summary>
    public void ResponseConstantList(WireValue value)
    {
        if (!value.IsMap || value.AsMap().Count == 0)
            return;

        var constants = new OrderedDictionary<string, string>(StringComparer.Ordinal);
        foreach ((string name, WireValue text) in value.AsFields())
            constants[name] = text.AsText() ?? throw new FormatException($"The constant \"{name}\" is empty.");

        ConstantList = constants;
        if (constants.ContainsKey(VersionConstant) && !EditorInteractManager.IsInEditorMode)
            FileIOManager.Write(ConstantsPath, Encoding.UTF8.GetBytes(JsonHelper.ToJson(constants)));
    }

    public void ResponsePlovraList(WireValue value)
    {
        List<TopPlovraGroup> groups = value.Find("plovra_group")?.AsListOf(TopPlovraGroup.Unpack) ?? [];
        List<PlovraMasterData> listed = value.Find("pmd_list")?.AsListOf(PlovraMasterData.Unpack) ?? [];
        TopPlovraList = groups;
        listed.ForEach(SetPlovraMasterData);
    }

    /// <summary>Takes a story and its episodes. A server that has lost its data may know it by another number than before.</summary>
    public void SetPlovraMasterData(PlovraMasterData plovra)
    {
        if (GetPlovraMasterData(plovra.PackageName) is { } known && known.PlovraId != plovra.PlovraId)
            plovras.Remove(known.PlovraId);

        plovras[plovra.PlovraId] = plovra;
        plovra.EpisodeList.ForEach(SetEpisodeMasterData);
    }

    public void SetEpisodeMasterData(EpisodeMasterData episode) => episodes[episode.EpisodeId] = episode;

    /// <summary>Lets a story lead the game's own row on the first page.</summary>
    public void PutTopToVelmora(int plovraId)
    {
        foreach (TopPlovraGroup group in TopPlovraList.Where(group => group.Name == OwnGroup))
        {
            Dictionary<string, int> banner = group.BannerList.Find(banner => banner["plovra_id"] == plovraId)
                ?? TopPlovraGroup.MakeBanner(plovraId, episodeId: 0, thumbnailTypeId: 4);
            group.BannerList.Remove(banner);
            group.BannerList.Insert(0, banner);
        }
    }

    protected override void OnWake()
    {
        if (ClaimInstance())
            LoadConstants();
    }

    /// <summary>The first screens speak the player's language before the server has answered.</summary>
    protected override void OnStart() => LoadI18nMaster(ChosenLanguage);

    private static string? FindConstant(string name) => FindInstance()?.ConstantList.GetValueOrDefault(name);
}
