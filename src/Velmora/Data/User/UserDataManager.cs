using System.Text;
using Velmora.Audio;
using Velmora.Core.Util.Files;
using Velmora.Data.Master;
using Velmora.Data.Master.Languages;
using Velmora.Debug.Preview;

namespace Velmora.Data.User;

/// <summary>What the game knows about the player outside the loaded episode.</summary>
public sealed partial class UserDataManager : SingletonComponent<UserDataManager>
{
    /// <summary>Settings of this device. Whoever changes them calls <see cref="SaveUserLocalData"/>.</summary>
    public UserLocalData UserLocal { get; private set; } = new();

    /// <summary>The account, as the server told of it last; of an earlier run only its numbers.</summary>
    public UserStatus UserStatus { get; set; } = new();

    /// <summary>What the server has to hear. Whoever changes it calls <see cref="SaveMemory"/>.</summary>
    public PlayerMemory Memory { get; private set; } = new();

    /// <summary>How many the player has of each product of a story, by its number.</summary>
    public Dictionary<int, int> LocalProducts { get; } = [];

    /// <summary>Hears of the main character's new name.</summary>
    public event Action<string>? OnCharacterNamed;

    /// <summary>Hears whether the name in the story's save still has to reach the server.</summary>
    public event Action<bool>? OnEpisodeSaveDirty;

    public static string UserDataRootPath => Path.Combine(FileIOManager.PersistentDataPath, "usr");

    public static string UserLocalDataPath => Path.Combine(UserDataRootPath, "user_local");

    public static string UserStatusDataPath => Path.Combine(UserDataRootPath, "user_status");

    private static string MemoryPath => Path.Combine(UserDataRootPath, "memory");

    /// <summary>Deletes the files; what is in memory stays until the next start.</summary>
    public static void DeleteUserData() => FileUtility.DeleteDirectory(UserDataRootPath);

    /// <summary>Forgets the player: the files, and what was read of them.</summary>
    public void Forget()
    {
        DeleteUserData();
        UserLocal = new();
        Memory = new();
        ApplyVolumes();
    }

    /// <summary>Reads the settings; a missing or damaged file gives new ones.</summary>
    public void LoadUserLocalData()
    {
        UserLocal = new UserLocalData();
        if (EditorInteractManager.IsInEditorMode)
            return;

        FileIOManager.Read(UserLocalDataPath, bytes => UserLocal =
            UserLocalData.FromJson(FileUtility.BytesToText(bytes)) ?? throw new InvalidDataException("It holds no settings."));
    }

    public void SaveUserLocalData()
    {
        if (!EditorInteractManager.IsInEditorMode)
            FileIOManager.WriteBinary(UserLocalDataPath, writer => writer.Write(Encoding.UTF8.GetBytes(UserLocal.ToJson())));
    }

    /// <summary>Reads the account's numbers; a missing or damaged file leaves a new account.</summary>
    public void LoadUserStatusData()
    {
        var status = new UserStatus();
        if (FileIOManager.ReadBinary(UserStatusDataPath, status.Read))
            UserStatus = status;
    }

    public void SaveUserStatusData() => FileIOManager.WriteBinary(UserStatusDataPath, UserStatus.Write);

    public void SaveMemory() => FileIOManager.Write(MemoryPath, Encoding.UTF8.GetBytes(JsonHelper.ToJson(Memory)));

    /// <summary>Keeps the letters of the chosen language, so that the next run speaks it before the server has answered.</summary>
    public void RememberLanguage()
    {
        if (MasterDataManager.CurrentLanguage?.IsoName is not { } isoName || UserLocal.LangCode == isoName)
            return;

        UserLocal.LangCode = isoName;
        SaveUserLocalData();
    }

    /// <summary>Speaks another language at once. The server hears of it at the next login.</summary>
    public void ChangeLanguage(LanguageMasterData language)
    {
        UserStatus.Lang = Memory.Language = language.LanguageId;
        UserLocal.LangCode = language.IsoName;
        SaveUserStatusData();
        SaveMemory();
        SaveUserLocalData();
    }

    /// <summary>Gives the main character a name: the proposed one, or one that the player has thought of.</summary>
    public void SetCharacterName(string name, bool isProposed)
    {
        UserLocal.DefaultName = name;
        UserLocal.HasOwnName |= !isProposed;
        SaveUserLocalData();
        OnCharacterNamed?.Invoke(name);
    }

    /// <summary>Says whether what belongs to the whole story still has to reach the server.</summary>
    public void SetEpisodeSaveDirty(bool isDirty) => OnEpisodeSaveDirty?.Invoke(isDirty);

    /// <summary>Makes all sounds as loud as the player wishes.</summary>
    public void ApplyVolumes()
    {
        AudioManager.MuteAll(UserLocal.IsMuted);
        AudioManager.SetVolume(AudioGroup.GroupType.BGM, UserLocal.BGMVolume);
        AudioManager.SetVolume(AudioGroup.GroupType.VOICE, UserLocal.VoiceVolume);
        AudioManager.SetVolume(AudioGroup.GroupType.SFX, UserLocal.SFXVolume);
    }

    /// <summary>Whether the player's avatar is this character of the story.</summary>
    public bool EqualPlayerResourceId(string? characterId) =>
        UserScenarioSaveDataIndividual is { } own && own.GetCharacter() == characterId;

    /// <summary>The colour of a speaker's name plate: "red" for the player, "blue" for the partner, "gray" for all others.</summary>
    public string GetNamePlateColor(string characterId, string speaker)
    {
        if (AppUtility.IsSolo && speaker.StartsWith("[name:", StringComparison.Ordinal))
            return "red";

        if (characterId.Length > 0 && EqualPlayerResourceId(characterId))
            return "red";

        return !AppUtility.IsSolo && PartnerUserScenarioSaveDataIndividual?.GetCharacter() == characterId ? "blue" : "gray";
    }

    public int GetLocalProductNum(LocalProductData? product) => product is null ? 0 : LocalProducts.GetValueOrDefault(product.ID);

    /// <summary>Whether something of a story is still to be paid for. What costs nothing is simply open.</summary>
    public bool HasToBuy(LocalProductData? product) => product is { Price: > 0 } && GetLocalProductNum(product) <= 0;

    protected override void OnWake()
    {
        if (!ClaimInstance())
            return;

        LoadUserStatusData();
        LoadUserLocalData();
        FileIOManager.Read(MemoryPath, bytes => Memory =
            JsonHelper.Parse<PlayerMemory>(FileUtility.BytesToText(bytes)) ?? throw new InvalidDataException("It holds nothing."));
    }

    protected override void OnStart() => ApplyVolumes();

    /// <summary>The player may have changed something in a dialog that is still open.</summary>
    protected override void OnAppQuit() => SaveUserLocalData();
}
