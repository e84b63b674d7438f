using Velmora.Audio;
using Velmora.Core.Configuration;
using Velmora.Data.Master;
using Velmora.Data.Resources;
using Velmora.Data.Resources.Packs;
using Velmora.Data.User;
using Velmora.Debug.Preview;
using Velmora.Engine.Drawing;
using Velmora.Engine.Sound;
using Velmora.Multiplayer;
using Velmora.Scenario;
using Velmora.Server;
using Velmora.Services;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Game;

namespace Velmora.Episodes;

/// <summary>Controls the story that is being played. It lives for the whole run; all that the game knows of the story hangs on it.</summary>
public sealed partial class GameManager : SingletonComponent<GameManager>
{
    private const string TutorialSetting = "title_tutorial";

    /// <summary>Seconds in which the sounds of an episode die away.</summary>
    private const float SoundFade = 0.5f;

    /// <summary>Carries the object of the story engine; without one the manager's own object does.</summary>
    public SceneObject? Wrap { get; set; }

    /// <summary>True from the start of an episode until the player has left it.</summary>
    public bool IsInGame { get; private set; }

    public CommandEngine? Engine { get; private set; }

    /// <summary>The running script; none when no episode runs.</summary>
    public CommandThread? ActiveThread { get; private set; }

    public PlovraMasterData? LoadedPlovraData { get; set; }

    public UserSaveData? LoadedSaveData { get; set; }

    public UserPlovraSaveData? LoadedPlovraSaveData { get; set; }

    /// <summary>Both players' saves by the character that each of them has; empty when one plays alone.</summary>
    public Dictionary<string, UserScenarioSaveDataIndividual> GroupScenarioPlayerSaveDataDict { get; } = new(StringComparer.Ordinal);

    /// <summary>Which play it is, and with whom, as the server has said; none after another story or way to play was chosen.</summary>
    public GroupScenarioIdentity? GroupScenarioIdentity { get; private set; }

    /// <summary>Keeps two players in step; it registers itself here.</summary>
    public GroupScenarioPlaybackController? GroupScenarioPlaybackController { get; set; }

    public bool IsSolo
    {
        get => AppUtility.IsSolo;
        set => AppUtility.IsSolo = value;
    }

    /// <summary>The package of the story that was chosen.</summary>
    public string PackageName
    {
        get => AppUtility.ChosenPackage;
        private set => AppUtility.ChosenPackage = value;
    }

    /// <summary>The packages of one story: alone, and for two.</summary>
    public IReadOnlyList<string> PackageNameList { get; set; } = [];

    /// <summary>Seconds that a text stays at least in auto play.</summary>
    public float AutoModeWaitMin { get; set; } = 6;

    /// <summary>Seconds that each character adds in auto play.</summary>
    public float AutoModeWaitPerChar { get; set; }

    /// <summary>The name that the player gave the main character.</summary>
    public string PlayerName => EditorInteractManager.IsInEditorMode ? "<Player>" : LoadedPlovraSaveData?.NickName ?? "";

    public int CurrentEpisodeId => LoadedSaveData?.EpisodeId ?? 0;

    private SceneObject EngineParent => Wrap.Alive() ?? SceneObject;

    public static bool IsProductPackage() => AppUtility.GetPackageName() == StandaloneConfigAsset.MAIN_STORY_IDENTIFIER;

    public void SetPackageName(string packageName, bool isSolo)
    {
        if ((packageName, isSolo) != (PackageName, IsSolo))
        {
            GroupScenarioIdentity = null;
            PaidEnding = 0;
        }

        PackageName = packageName;
        IsSolo = isSolo;
        Log.Info($"{packageName} : isSolo  {isSolo}");
    }

    /// <summary>
    /// The server has said which play it is, to this player or to the one who opened the room. An answer that comes after the way to
    /// play has changed is of no use.
    /// </summary>
    /// <param name="playerId">The play's number; below 1 for none.</param>
    /// <param name="partner">The partner's matching identifier; empty for who plays alone.</param>
    public void EnterPlay(int playerId, string partner)
    {
        if (playerId <= 0 || IsSolo != (partner.Length == 0))
            return;

        // What was paid with another partner is still to be paid with this one.
        if (GroupScenarioIdentity?.PlayerId != playerId)
            PaidEnding = 0;

        GroupScenarioIdentity = new() { PlayerId = playerId, PartnerMatchingIdentifiers = IsSolo ? [] : [partner] };
    }

    /// <summary>True until the player has been through the introduction once.</summary>
    public static bool IsTutorial() => Settings.GetInt(TutorialSetting) == 0;

    public static void TutorialEnd()
    {
        Settings.SetInt(TutorialSetting, 1);
        Settings.Save();
    }

    /// <summary>Forgets the story that was played, and takes over the templates of the player's language.</summary>
    public void Init()
    {
        LoadedSaveData = null;
        LoadedPlovraSaveData = null;
        LoadedPlovraData = null;
        TemplateManager.ConfigureTemplates(MasterDataManager.LanguageCode);
        if (!ServerLogContext.RestartPending)
            return;

        ServerLogContext.ResetGameOverReason();
        ServerLogContext.RestartPending = false;
        ServerLogSender.SendStoryChapterRestart(sendBoth: true);
    }

    /// <summary>Finds or makes the story engine.</summary>
    public void LoadComponents() => Engine = EngineParent.FindComponent<CommandEngine>("engine")
        ?? EngineParent.AddChildWithComponent<CommandEngine>("engine");

    /// <summary>Ends the script, and clears the stage, its sounds and the interface of the episode.</summary>
    public void InitAllSceneObjects(bool stopsMusic)
    {
        SceneStateManager.ResetState();
        SceneStateManager.ApplyState(Engine);
        SceneStateManager.Init();

        if (stopsMusic)
            AudioManager.StopAll(SoundFade);
        else
            AudioManager.StopAllWithoutGroupType(AudioGroup.GroupType.BGM, SoundFade);

        Engine.Alive()?.SceneObject.Destroy();
        Engine = null;
        ActiveThread = null;
        IsReadingEnd = false;
        GameUIManager.FindInstance()?.Clear();
        UIManager.FindInstance()?.ResumeActiveWindow();

        ResourceCache<Texture>.ClearAll();
        ResourceCache<AudioClip>.ClearAll();
        Resources.ReleaseUnused();
    }

    public void Stop() => InitAllSceneObjects(stopsMusic: true);

    /// <summary>Notes that an episode is played, also for the next start of the game.</summary>
    public void SetInGameFlg(UserSaveData save)
    {
        IsInGame = true;
        KeptRoom.IsAwaited = true;
        ChangeLocalData(local =>
        {
            local.InGame = true;
            local.InTutorial = false;
            local.LastPlayedPlovraId = save.PlovraId;
            local.LastPlayedEpisodeId = save.EpisodeId;
        });
    }

    public void SetOutGameFlg()
    {
        IsInGame = false;
        ChangeLocalData(local => local.InGame = local.InTutorial = false);
    }

    protected override void OnWake()
    {
        if (!ClaimInstance())
            return;

        // A preview serves a story of its own.
        if (ResourceProvider.Provider is null)
            InstallResourceProvider();

        Init();
        if (UserDataManager.FindInstance() is { } player)
            FollowPlayer(player);
    }

    private static void ChangeLocalData(Action<UserLocalData> change)
    {
        if (UserDataManager.FindInstance() is not { } user)
            return;

        change(user.UserLocal);
        user.SaveUserLocalData();
    }

    /// <summary>Lets all that loads story content read the downloaded story that runs.</summary>
    private void InstallResourceProvider()
    {
        var provider = new StoryPackageResourceProvider(() => Engine?.Manifest ?? cover);
        ResourceProvider.Provider = provider;
        AssetMeta.SetSource(provider);
    }
}
