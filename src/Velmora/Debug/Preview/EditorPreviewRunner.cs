using System.Collections;
using Velmora.Audio;
using Velmora.Data.Resources;
using Velmora.Data.Stories;
using Velmora.Data.User;
using Velmora.Engine.Drawing;
using Velmora.Engine.Sound;
using Velmora.Engine.Tasks;
using Velmora.Scenario;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Parsing;
using Velmora.Stage;
using Velmora.Stage.Layout;
using Velmora.UI.Game;

namespace Velmora.Debug.Preview;

/// <summary>
/// Shows a script up to one of its commands, outside the usual way of a story, so that an author sees that place at once. Whoever owns
/// it calls <see cref="Update"/> in each frame.
/// </summary>
public sealed class EditorPreviewRunner
{
    private readonly StageDrag drag = new();
    private CommandThreadV1? thread;
    private FrameTask? replay;

    /// <summary>What the author was told of the last preview. The next one comes with the next letter that is typed.</summary>
    private IReadOnlyList<string> mistakes = [];

    static EditorPreviewRunner() => GameLoop.Resetting += () =>
    {
        lastScript = "";
        stopCommand = 0;
        paused = false;
        objectEditing = cameraEditing = true;
    };

    /// <summary>A press on something that stands on the stage takes hold of it.</summary>
    public static bool objectEditing { get; set; } = true;

    /// <summary>The empty stage can be pushed about, and the wheel brings it nearer.</summary>
    public static bool cameraEditing { get; set; } = true;

    /// <summary>The script that the next preview shows.</summary>
    public static string lastScript { get; set; } = "";

    /// <summary>The command that it goes up to.</summary>
    public static int stopCommand { get; set; }

    public static bool paused { get; private set; }

    public CommandEngine? Engine { get; private set; }

    /// <summary>Whether something was moved since the script was last played.</summary>
    public bool objectMoved => drag.HasMoved;

    /// <summary>Builds a stage and shows the last script on it. A stage that cannot be built leaves everything empty.</summary>
    /// <param name="document">The stage's layout.</param>
    /// <param name="story">The story that the script is part of, where that is known.</param>
    public void Init(CanvasData document, ScenarioManifest? story = null)
    {
        Reset();
        PlayAlone();
        GlobalSceneManager.LoadGameScene(Begin);

        void Begin()
        {
            // A story that is played would hear the author's clicks. What the preview remembers belongs to nobody's place.
            GameManager.Instance.EndGame(null);
            PlayAlone();
            GameManager.Instance.SetupStandIns(story);
            GameManager.Instance.LoadedSaveData = new UserSaveData("");
            if (!CanvasManager.Load(document))
                return;

            GameManager.TurnScreen(document.Width, document.Height);
            SceneObject home = EditorInteractManager.Instance.SceneObject;
            Engine = home.FindComponent<CommandEngine>("engine") ?? home.AddChildWithComponent<CommandEngine>("engine");
            Engine.SceneObject.DestroyChildren();

            GameUIManager ui = GameUIManager.Instance;
            ui.Clear();
            ui.Activate(true);
            ui.LoadComponentsEditor();
            ui.Paused = paused;
            try
            {
                PlayScript(lastScript);
            }
            catch (ScriptException mistake)
            {
                // The author may be in the middle of a line.
                Log.Mistake(mistake.Message);
            }

            ResourceCache<Texture>.ClearAll();
            ResourceCache<AudioClip>.ClearAll();
            Resources.ReleaseUnused();
        }
    }

    /// <summary>Clears the stage and ends the preview.</summary>
    public void Reset()
    {
        replay?.Stop();
        if (Engine.Alive() is { } engine)
        {
            SceneStateManager.ResetState();
            SceneStateManager.ApplyState(engine);
            SceneStateManager.Init();
            engine.SceneObject.DestroyChildren();
        }

        Engine = null;
        drag.LetGo();
        AudioManager.StopAll(0);
        if (GameUIManager.FindInstance() is { } ui)
        {
            ui.Paused = false;
            ui.Activate(false);
        }

        thread.Alive()?.Terminate();
        thread = null;
    }

    /// <summary>Plays a script up to <see cref="stopCommand"/>, in place of the one before.</summary>
    /// <exception cref="ScriptException">The script cannot be read.</exception>
    public void PlayScript(string script)
    {
        lastScript = script;
        if (Engine.Alive() is not { } engine || script.Length == 0)
            return;

        if (GameUIManager.FindInstance() is { } ui)
        {
            GameUIManager.CloseAllModals();
            GameUIManager.CloseAllWindow();
            ui.ClearTextDialog();
            ui.GameEventTimer.Alive()?.Hide();
        }

        EditorInteractManager.GetEndFlags()?.Clear();
        EditorInteractManager.GetChapterFlags()?.Clear();

        replay?.Stop();
        thread.Alive()?.SceneObject.Destroy();
        thread = engine.SceneObject.AddChildWithComponent<CommandThreadV1>("preview");
        thread.Init(engine, script, stopCommand);
        if (thread.Commands.Count == 0)
            return;

        // To look into all files that it names takes too long over the net.
        if (!UrlPackResourceProvider.IsFar)
            TellMistakes(thread.Commands);

        stopCommand = Math.Min(stopCommand, thread.Commands.Count);
        SceneStateManager.ApplyState(engine, new SceneState());
        drag.HasMoved = false;
        GameManager.Instance.LoadedSaveData?.UnreadFrom = 1;
        thread.LoadAndStop(stopCommand);
        replay = engine.StartTask(Show(thread));
    }

    /// <summary>Shows a line in the text box.</summary>
    public void ShowText(string? speaker, string? text, string? position)
    {
        if (GameUIManager.FindInstance() is not { } ui)
            return;

        ui.ChangeText(GameManager.ReplacePlayerName(text ?? ""), isTyped: true);
        ui.ChangeSpeakerText(GameManager.ReplacePlayerName(speaker ?? ""));
        if (!string.IsNullOrEmpty(position))
            ui.ChangeTextDialogPosition(position);
    }

    public void SetPaused(bool isPaused)
    {
        paused = isPaused;
        GameUIManager.FindInstance()?.Paused = isPaused;
    }

    /// <summary>Lets the author move objects and the camera.</summary>
    public void Update()
    {
        if (Engine.Alive() is not null)
            drag.Update();
    }

    /// <summary>Tells what is new since the last preview. Flags and products may stand in other scripts, which the author has not saved yet.</summary>
    private void TellMistakes(IReadOnlyList<ScenarioCommand> commands)
    {
        IReadOnlyList<string> found = GameManager.FindMistakes("script", commands, story: null);
        foreach (string mistake in found.Except(mistakes))
            Log.Mistake(mistake);

        mistakes = found;
    }

    /// <summary>Where the game's own story is one for two, the game would miss the partner.</summary>
    private static void PlayAlone()
    {
        GameManager.Instance.PutStoryAside();
        GameManager.Instance.SetPackageName(GameManager.Instance.PackageName, isSolo: true);
    }

    private static IEnumerator Show(CommandThreadV1 thread)
    {
        while (!thread.IsReadyToPlay && !thread.IsEnd && !thread.IsTerminated)
            yield return null;

        thread.Run();
        EditorInteractManager.SendState();
    }
}
