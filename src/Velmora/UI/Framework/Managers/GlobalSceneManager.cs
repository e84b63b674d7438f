using System.Collections;
using Velmora.Core.Constants;
using Velmora.Engine.Drawing;
using Velmora.Engine.Tasks;

namespace Velmora.UI.Framework.Managers;

/// <summary>
/// Changes between the scenes of the game, one at a time beside the global scene, and shows dialogs for code that owns no part
/// of the interface.
/// </summary>
public sealed partial class GlobalSceneManager : SingletonComponent<GlobalSceneManager>
{
    /// <summary>How many times as long as wide the screen of a phone is at the least.</summary>
    private const float ShortestPhone = 1.46f;

    private static readonly List<SceneLoadedResponder> Responders = [];

    // In the order in which they were asked for; the first one is under way.
    private readonly Queue<SceneChange> changes = [];
    private FrameTask? work;
    private Scene? loaded;

    /// <summary>Hears of every scene that is there, after the calls that were waiting for it.</summary>
    public interface SceneLoadedResponder
    {
        void OnSceneLoaded(string sceneName);
    }

    /// <summary>The scene asked for last, whether or not it is there already.</summary>
    public string CurrentScene { get; private set; } = "";

    /// <summary>Whether the player is at the pages that a build can have around its stories.</summary>
    public bool IsMainScene => CurrentScene is SceneNames.Main or SceneNames.TabletMain or SceneNames.IPhoneX;

    /// <summary>What the game begins with; none for the login, or the title where a build has none.</summary>
    public static string? StartScene { get; set; }

    /// <summary>Whether the screen has the shape of a tablet's rather than a phone's.</summary>
    public static bool IsTablet => Math.Max(Screen.Width, Screen.Height) / (float)Math.Min(Screen.Width, Screen.Height) < ShortestPhone;

    public static bool HasLoginScene => Scenes.Exists(SceneNames.Login);

    /// <summary>
    /// Leaves the present scene for another one, then makes a call. Where the game is there already, or has no such scene,
    /// it only makes the call.
    /// </summary>
    public static void LoadScene(string scene, Action? executeOnLoad = null) => Instance.Change(scene, executeOnLoad);

    public static void LoadTitleScene(Action? executeOnLoad = null) => LoadScene(SceneNames.Title, executeOnLoad);

    public static void LoadFirstScene(Action? executeOnLoad = null) => LoadScene(SceneNames.First, executeOnLoad);

    public static void LoadMatchingScene(Action? executeOnLoad = null) => LoadScene(SceneNames.Matching, executeOnLoad);

    public static void LoadAvatarScene(Action? executeOnLoad = null) => LoadScene(SceneNames.Avatar, executeOnLoad);

    public static void LoadIndividualScene(Action? executeOnLoad = null) => LoadScene(SceneNames.Individual, executeOnLoad);

    public static void LoadMinigamesScene(Action? executeOnLoad = null) => LoadScene(SceneNames.MiniGames, executeOnLoad);

    public static void LoadGameScene(Action? executeOnLoad = null) => LoadScene(SceneNames.Game, executeOnLoad);

    /// <summary>Goes to the pages around the stories, which stand upright. Where a build has none, the title takes their place.</summary>
    public static void LoadMainScene(Action? executeOnLoad = null)
    {
        Screen.IsLying = false;
        if (Scenes.Exists(SceneNames.Main))
        {
            LoadScene(SceneNames.Main, executeOnLoad);
            return;
        }

        Log.Warning($"There is no scene \"{SceneNames.Main}\". The title takes its place.");
        LoadTitleScene(executeOnLoad);
    }

    /// <summary>Goes to the login, and through it anew when the game is there.</summary>
    public static void ReloadLoginScene() => Reload(SceneNames.Login);

    /// <summary>The same for the place where players meet.</summary>
    public static void ReloadMatchingScene() => Reload(SceneNames.Matching);

    public static void RegisterResponder(SceneLoadedResponder responder)
    {
        if (!Responders.Contains(responder))
            Responders.Add(responder);
    }

    public static void UnregisterResponder(SceneLoadedResponder responder) => Responders.Remove(responder);

    /// <summary>Makes a call in the next frame.</summary>
    public static void RunNextFrame(Action action)
    {
        Instance.StartTask(OnNextFrame());

        IEnumerator OnNextFrame()
        {
            yield return null;
            action();
        }
    }

    protected override void OnWake() => ClaimInstance();

    protected override void OnStart() => LoadScene(StartScene ?? (HasLoginScene ? SceneNames.Login : SceneNames.Title));

    private static void Reload(string scene)
    {
        if (Instance.CurrentScene == scene)
            Instance.Ask(scene, null);
        else
            LoadScene(scene);
    }

    private void Change(string scene, Action? executeOnLoad)
    {
        if (CurrentScene != scene && Scenes.Exists(scene))
        {
            Ask(scene, executeOnLoad);
            return;
        }

        if (CurrentScene != scene)
            Log.Error($"There is no scene \"{scene}\".");

        if (CurrentScene == scene && changes.Count > 0)
            changes.Last().OnLoad += executeOnLoad;
        else
            executeOnLoad?.Invoke();
    }

    private void Ask(string scene, Action? executeOnLoad)
    {
        CurrentScene = scene;
        changes.Enqueue(new SceneChange(scene) { OnLoad = executeOnLoad });
        if (work is not { IsRunning: true })
            work = StartTask(CarryOutChanges());
    }

    /// <summary>Each change waits for the one before, so that never two scenes stand beside each other.</summary>
    private IEnumerator CarryOutChanges()
    {
        while (changes.TryPeek(out SceneChange? change))
        {
            yield return null;
            if (loaded is not null)
                Scenes.Unload(loaded);

            Resources.ReleaseUnused();
            SceneLoad load = Scenes.LoadAdditive(change.Scene);
            yield return load;

            loaded = load.Scene;
            if (loaded is not null)
                Scenes.Active = loaded;

            yield return null;
            changes.Dequeue();
            Tell(change.OnLoad);
            if (changes.Count == 0)
                IsCurtainClosing = false;

            foreach (SceneLoadedResponder responder in Responders.ToArray())
                Tell(() => responder.OnSceneLoaded(change.Scene));
        }
    }

    /// <summary>Whoever fails to take in a new scene must not hold up the changes that wait, nor the others who hear of it.</summary>
    private static void Tell(Action? listener)
    {
        try
        {
            listener?.Invoke();
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
    }

    private sealed record SceneChange(string Scene)
    {
        public Action? OnLoad { get; set; }
    }
}
