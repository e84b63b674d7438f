using Velmora.Data.User;

namespace Velmora.Data.Master;

/// <summary>What the game offers to every player: its languages and their texts.</summary>
public sealed class MasterDataManager : SingletonComponent<MasterDataManager>
{
    private const string Folder = "Languages/";

    public static IReadOnlyList<LanguageMasterData> LanguageList =>
        Engine.Resources.Load<List<LanguageMasterData>>(Folder + "languages") ?? [];

    /// <summary>The language that the player chose; none before the first choice.</summary>
    public static LanguageMasterData? CurrentLanguage => FindLanguage(UserDataManager.FindInstance()?.UserLocal.LangCode);

    /// <summary>The chosen language, or else that of the device, or the first one.</summary>
    public static LanguageMasterData? GetDefaultLanguage() =>
        CurrentLanguage ?? FindLanguage(SystemLanguage.Code) ?? LanguageList.FirstOrDefault();

    /// <summary>What can be bought within stories; nothing until the server has told.</summary>
    public List<LocalProductData> LocalProducts { get; } = [];

    /// <summary>The text of a key in the player's language; the key itself when it has none.</summary>
    public static string I18N(string key) => Find(key) ?? key;

    public static bool ExistI18NKey(string key) => Find(key) is not null;

    /// <summary>What an episode's script calls by a name; none when it costs nothing.</summary>
    public static LocalProductData? GetLocalProduct(int episodeId, string key) =>
        FindInstance()?.LocalProducts.Find(product => product.EpisodeId == episodeId && product.Key == key);

    protected override void OnWake() => IsOnlyInstance();

    private static LanguageMasterData? FindLanguage(string? isoName) => LanguageList.FirstOrDefault(language => language.IsoName == isoName);

    private static string? Find(string key) => GetDefaultLanguage() is { } language
        ? Engine.Resources.Load<Dictionary<string, string>>(Folder + language.IsoName)?.GetValueOrDefault(key)
        : null;
}
