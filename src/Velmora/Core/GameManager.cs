using Velmora.Core.Util;
using Velmora.Data.Master;
using Velmora.Data.Resources;
using Velmora.Data.Resources.Packs;
using Velmora.Data.User;
using Velmora.Engine.Objects;
using Velmora.Engine.Platform;
using Velmora.Multiplayer;
using Velmora.Scenario;
using Velmora.Server;
using Velmora.UI.Game;

namespace Velmora.Core;

/// <summary>Controls the story that is being played. It lives for the whole run; all that the game knows of the story hangs on it.</summary>
public sealed partial class GameManager : SingletonComponent<GameManager>
{
    /// <summary>The app's own story; its saves lie apart from those of the others.</summary>
    public const string ProductPackageName = "com.halvex.velmora";

    /// <summary>Carries the object of the story engine; without one the manager's own object does.</summary>
    public SceneObject? Wrap { get; set; }

    public CommandEngine? Engine { get; private set; }

    /// <summary>The running script; none when no episode runs.</summary>
    public CommandThread? ActiveThread { get; private set; }

    public PlovraMasterData? LoadedPlovraData { get; set; }

    public UserSaveData? LoadedSaveData { get; set; }

    public UserPlovraSaveData? LoadedPlovraSaveData { get; set; }

    /// <summary>Both players' saves by the character that each of them has; empty when one plays alone.</summary>
    public Dictionary<string, UserScenarioSaveDataIndividual> GroupScenarioPlayerSaveDataDict { get; } = new(StringComparer.Ordinal);

    public GroupScenarioIdentity? GroupScenarioIdentity { get; set; }

    /// <summary>Keeps two players in step; it registers itself here.</summary>
    public GroupScenarioPlaybackController? GroupScenarioPlaybackController { get; set; }

    public bool IsSolo { get; set; }

    /// <summary>The package of the story that was chosen.</summary>
    public string PackageName { get; private set; } = "";

    /// <summary>The packages of one story: alone, and for two.</summary>
    public IReadOnlyList<string> PackageNameList { get; set; } = [];

    /// <summary>Seconds that a text stays at least in auto play.</summary>
    public float AutoModeWaitMin { get; set; } = 6;

    /// <summary>Seconds that each character adds in auto play.</summary>
    public float AutoModeWaitPerChar { get; set; }

    private SceneObject EngineParent => Wrap.Alive() ?? SceneObject;

    public static bool IsProductPackage() => AppUtility.GetPackageName() == ProductPackageName;

    public void SetPackageName(string packageName, bool isSolo)
    {
        PackageName = packageName;
        IsSolo = isSolo;
        Log.Warning($"{packageName} : isSolo  {isSolo}");
    }

    /// <summary>Finds or makes the story engine.</summary>
    public void LoadComponents() => Engine = EngineParent.FindComponent<CommandEngine>("engine")
        ?? EngineParent.AddChildWithComponent<CommandEngine>("engine");

    /// <summary>Ends the script and clears the stage.</summary>
    public void Stop()
    {
        SceneStateManager.ResetState();
        SceneStateManager.ApplyState(Engine);
        SceneStateManager.Init();

        Engine.Alive()?.SceneObject.Destroy();
        Engine = null;
        ActiveThread = null;
        GameUIManager.FindInstance()?.Clear();
    }

    protected override void OnWake()
    {
        if (IsOnlyInstance())
            InstallResourceProvider();
    }

    /// <summary>Lets all that loads story content read the running package, unless a preview serves a story of its own.</summary>
    private void InstallResourceProvider()
    {
        if (ResourceProvider.Provider is not null)
            return;

        var provider = new StoryPackageResourceProvider(() => Engine?.Manifest);
        ResourceProvider.Provider = provider;
        AssetMeta.SetSource(provider);
    }
}
