using System.Globalization;
using Velmora.Core.Util.Files;
using Velmora.Data.Master.Languages;
using Velmora.Data.User;
using Velmora.Wire;

namespace Velmora.Data.Master;

// The languages on offer and their texts.
public sealed partial class MasterDataManager
{
    /// <summary>The languages on offer; none before the server has named them.</summary>
    public List<LanguageMasterData> LanguageList { get; private set; } = [];

    /// <summary>What the player can choose from: the game's own languages while no server has named any.</summary>
    public IReadOnlyList<LanguageMasterData> Choices => LanguageList.Count > 0 ? LanguageList : OwnTexts.Languages;

    /// <summary>The texts that the server has sent, by the number of their language.</summary>
    public Dictionary<int, I18nMaster> I18nList { get; } = [];

    /// <summary>The language that the player chose; none before the first choice, or while the server has not named it.</summary>
    public static LanguageMasterData? CurrentLanguage => FindInstance()?.FindLanguage(ChosenLanguage);

    /// <summary>The two letters of the language that the game speaks: the chosen one, also of an earlier run, or that of the device.</summary>
    public static string LanguageCode =>
        CurrentLanguage?.IsoName ?? UserDataManager.FindInstance()?.UserLocal.LangCode ?? SystemLanguage.Code;

    private static int ChosenLanguage => UserDataManager.FindInstance()?.UserStatus.Lang ?? 0;

    /// <summary>The language to propose: the chosen one, or else that of the device, or the first one on offer.</summary>
    public static LanguageMasterData? GetDefaultLanguage()
    {
        if (CurrentLanguage is { } chosen || FindInstance()?.LanguageList is not { } offered)
            return CurrentLanguage;

        string device = ChosenLanguage == 0 ? SystemLanguage.Code : "";
        return offered.Find(language => language.IsoName == device) ?? offered.FirstOrDefault();
    }

    /// <summary>The text of a key in the player's language; the key itself when nobody has one.</summary>
    public static string I18N(string key) => Find(key) ?? key;

    /// <summary>The text of a key in a language; the key itself when the server has sent none.</summary>
    public static string I18N(string key, int languageId) => Find(key, languageId) ?? key;

    public static bool ExistI18NKey(string key) => Find(key) is not null;

    /// <summary>Where the texts of a language are kept for the chosen story; none when that has no plain name.</summary>
    public static string? ToI18nMasterPath(int languageId) => FileUtility.CombineNames(
        FileIOManager.TemporaryCachePath, "ms", "lang", AppUtility.GetPackageName(), languageId.ToString(CultureInfo.InvariantCulture));

    /// <summary>Takes the kept texts of a language; false when there are none.</summary>
    public bool LoadI18nMaster(int languageId)
    {
        if (ToI18nMasterPath(languageId) is not { } path)
            return false;

        return FileIOManager.ReadCached(path, bytes =>
        {
            var table = new I18nMaster();
            using var reader = new BinaryReader(new MemoryStream(bytes));
            table.Read(reader);
            I18nList[languageId] = table;
        });
    }

    /// <summary>Takes the kept texts of a language, and tells whether they are those that the server has now.</summary>
    public bool LoadLocalI18n(int languageId) =>
        LoadI18nMaster(languageId) && FindLanguage(languageId) is { } language && language.Version == I18nList[languageId].Version;

    public void ResponseLanguageList(WireValue value) => OfferLanguages(value.AsListOf(LanguageMasterData.Unpack));

    /// <summary>Takes the texts of a language, and keeps them for the next run.</summary>
    public void ResponseI18NList(WireValue value)
    {
        if (I18nMaster.Unpack(value) is not { } table)
            return;

        if (ToI18nMasterPath(table.LanguageId) is { } path)
            FileIOManager.WriteBinary(path, table.Write);

        I18nList[table.LanguageId] = table;
    }

    /// <summary>What the server says counts more than what the game brings along. Before it has spoken, it is the other way round: the game may be newer than what is kept.</summary>
    private static string? Find(string key) => FindInstance() is { LanguageList.Count: 0 } && OwnTexts.Has(LanguageCode)
        ? OwnTexts.Find(key, LanguageCode) ?? Find(key, ChosenLanguage)
        : Find(key, ChosenLanguage) ?? OwnTexts.Find(key, LanguageCode);

    private static string? Find(string key, int languageId) =>
        FindInstance()?.I18nList.GetValueOrDefault(languageId)?.I18nDict.GetValueOrDefault(key)?.I18nValue;

    private void OfferLanguages(List<LanguageMasterData> languages)
    {
        LanguageList = languages;
        UserDataManager.FindInstance()?.RememberLanguage();
    }

    private LanguageMasterData? FindLanguage(int languageId) => LanguageList.Find(language => language.LanguageId == languageId);
}
