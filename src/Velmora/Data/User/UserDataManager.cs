using System.Text;
using Velmora.Audio;
using Velmora.Core.Util.Files;
using Velmora.Data.Master;

namespace Velmora.Data.User;

/// <summary>What the game knows about the player outside the loaded episode.</summary>
public sealed class UserDataManager : SingletonComponent<UserDataManager>
{
    /// <summary>Settings of this device. Whoever changes them calls <see cref="SaveUserLocalData"/>.</summary>
    public UserLocalData UserLocal { get; private set; } = new();

    /// <summary>The player's own save of a two-player story; none until the server sent one.</summary>
    public UserScenarioSaveDataIndividual? UserScenarioSaveDataIndividual { get; set; }

    public UserScenarioSaveDataIndividual? PartnerUserScenarioSaveDataIndividual { get; set; }

    public PlayerEndingData? PlayerData { get; set; }

    public UserStatus UserStatus { get; set; } = new();

    /// <summary>How many the player has of each local product, by its id.</summary>
    public Dictionary<int, int> LocalProductNums { get; } = [];

    public static string UserDataRootPath => Path.Combine(FileIOManager.PersistentDataPath, "usr");

    public static string UserLocalDataPath => Path.Combine(UserDataRootPath, "user_local");

    /// <summary>Deletes the files; what is in memory stays until the next start.</summary>
    public static void DeleteUserData() => FileUtility.DeleteDirectory(UserDataRootPath);

    /// <summary>Reads the settings; a missing or damaged file gives new ones.</summary>
    public void LoadUserLocalData()
    {
        UserLocal = new UserLocalData();
        FileIOManager.Read(UserLocalDataPath, bytes => UserLocal =
            UserLocalData.FromJson(FileUtility.BytesToText(bytes)) ?? throw new InvalidDataException("It holds no settings."));
    }

    public void SaveUserLocalData() =>
        FileIOManager.WriteBinary(UserLocalDataPath, writer => writer.Write(Encoding.UTF8.GetBytes(UserLocal.ToJson())));

    /// <summary>Makes all sounds as loud as the player wishes.</summary>
    public void ApplyVolumes()
    {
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

        return PartnerUserScenarioSaveDataIndividual?.GetCharacter() == characterId ? "blue" : "gray";
    }

    public int GetLocalProductNum(LocalProductData product) => LocalProductNums.GetValueOrDefault(product.ID);

    protected override void OnWake()
    {
        if (IsOnlyInstance())
            LoadUserLocalData();
    }

    protected override void OnStart() => ApplyVolumes();
}
