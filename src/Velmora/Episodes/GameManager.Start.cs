using System.Collections;
using Velmora.Audio;
using Velmora.Core.Constants;
using Velmora.Data.Master;
using Velmora.Data.Resources;
using Velmora.Data.Resources.Downloads;
using Velmora.Data.Stories;
using Velmora.Data.User;
using Velmora.Engine.Tasks;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Steps;
using Velmora.Scenario;
using Velmora.Scenario.Checking;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Modules;
using Velmora.Scenario.Parsing;
using Velmora.Scenario.Running;
using Velmora.Server.Transport;
using Velmora.Stage;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Game;
using Velmora.UI.Game.Screens;

namespace Velmora.Episodes;

// How an episode starts: the game scene, its interface, the stage, the script, and the fade behind which the story begins.
public sealed partial class GameManager
{
    /// <summary>Seconds in which the curtain over the story opens and closes.</summary>
    private const float FadeSeconds = 0.5f;

    /// <summary>Seconds that the screen stays black at most while the first picture is built.</summary>
    private const float maxFadeDuration = 5;

    /// <summary>Prepares and shows the episode, unless the curtain closes again meanwhile.</summary>
    private FrameTask? opening;

    /// <summary>
    /// The curtain is not open yet, or the chapter's name is still to be read. Whoever has something to say waits so long.
    /// </summary>
    public bool IsOpeningChapter =>
        opening is { IsRunning: true } || GameUIManager.FindInstance()?.FadeScreen.Alive()?.ChapterName is { SceneObject.IsActive: true };

    /// <summary>The script that is played; none while a package is.</summary>
    private LoneScript? loneScript;

    /// <summary>Enters the game scene and plays from where the save stands: a package, or only one script.</summary>
    public void StartGame(PlovraMasterData plovra, UserSaveData save, ScenarioManifest? manifest, LoneScript? script = null)
    {
        // The server may answer while the player is on the way out of the room, since it was silent.
        if (!IsSolo && GroupScenarioManager.FindInstance() is { HasLeft: true })
            return;

        if (lossNotice is { IsRunning: true })
        {
            StartTask(StartAfterNotice());
            return;
        }

        DownloadManager.FindInstance()?.DestroyAllDownload();
        if (!IsInGame)
            IsPausedPlay = IsSolo;

        PaidEnding = 0;
        save.Outlast();
        SetInGameFlg(save);
        BgmController.StopBgmOutGame();
        if (UIManager.FindInstance() is { } outside)
            outside.Leave(Enter);
        else
            Enter();

        IEnumerator StartAfterNotice()
        {
            yield return lossNotice;
            StartGame(plovra, save, manifest, script);
        }

        void Enter() => GlobalSceneManager.LoadGameScene(Begin);

        void Begin()
        {
            DownloadManager.FindInstance()?.ClearCachedPool();
            GameUIManager ui = GameUIManager.Instance;
            ui.Activate(true);
            InitAllSceneObjects(stopsMusic: false);
            Init();

            loneScript = script;
            save.EnsureHistoryTextIDs();
            LoadedPlovraData = plovra;

            // The server may have come back while the page before left.
            if (!NetworkManager.IsServerLeft)
                TakeBackStory();

            LoadedSaveData = save;
            LoadedPlovraSaveData = LoadPlovraSaveDataCreateIfMissing(plovra.PlovraId);

            if (script is null)
                ui.LoadComponents();
            else
                ui.LoadComponentsEditor();

            LoadComponents();
            ui.FadeScreen?.Fade(FadeScreenUI.FadeType.OUT, 0, null, GameColors.Night);
            SetAutoSpeed(UserDataManager.FindInstance()?.UserLocal.AutoDialogSpeed ?? GetAutoModeSpeed());
            opening?.Stop();
            opening = StartTask(script is null ? Open(manifest) : Open(() => OpenScript(script, plovra.PackageName)));
        }
    }

    /// <summary>
    /// Starts a script at the saved command; it plays once its thread is told to run. A script that cannot be read is reported
    /// to the player, who then leaves the episode.
    /// </summary>
    /// <param name="text">The whole script.</param>
    /// <param name="name">Names the script in messages, and its thread.</param>
    public bool StartGameV1(string text, string name)
    {
        if (Engine.Alive() is not { } engine)
            throw new InvalidOperationException("A script needs the story engine to be loaded.");

        int commandId = LoadedSaveData?.CommandId ?? 1;
        var thread = new SceneObject(name, engine.SceneObject).AddComponent<CommandThreadV1>();

        try
        {
            thread.Init(engine, text, commandId, name);
        }
        catch (ScriptException error)
        {
            TellMistakes(name, error.Commands);
            thread.SceneObject.Destroy();
            ReportAndLeave(error);
            return false;
        }

        ActiveThread = thread;
        thread.Load(commandId);
        return true;
    }

    /// <summary>Plays the running episode anew, from another command on.</summary>
    public void ResumeGame(int commandId) => ResumeGame(commandId, unreadFrom: null);

    private void ResumeGame(int commandId, int? unreadFrom)
    {
        if (ActiveThread.Alive() is { } thread)
            StartTask(Restart());

        IEnumerator Restart()
        {
            thread.Terminate();
            while (!thread.IsTerminated && !thread.IsEnd)
                yield return null;

            if (LoadedPlovraData is not { } plovra || LoadedSaveData is not { } save)
                yield break;

            save.CommandId = commandId;
            save.UnreadFrom = unreadFrom;
            save.OpenEvents.Clear();
            RestoreHistoryLog(commandId);
            StartGame(plovra, save, Engine?.Manifest, loneScript);
        }
    }

    private bool OpenScript(LoneScript script, string name)
    {
        if (script.Stage is { } stage && CanvasManager.Load(stage))
            TurnScreen(stage.Width, stage.Height);

        SetupStandIns(script.Story);
        return StartGameV1(script.Text, name);
    }

    /// <summary>Opens a chapter of a package; what a downloaded story needs is fetched first.</summary>
    private IEnumerator Open(ScenarioManifest? package)
    {
        if (LoadedPlovraData is { IsOffered: true })
        {
            yield return DownloadAssetAndStart();
            package = Engine!.Manifest;
        }

        yield return Open(() => OpenChapter(package));
    }

    /// <summary>Prepares the stage and the script, and then shows them.</summary>
    private IEnumerator Open(Func<bool> prepare)
    {
        yield return null;
        if (prepare())
            yield return FadeAnimation();
    }

    private bool OpenChapter(ScenarioManifest? package)
    {
        try
        {
            Engine!.Manifest = package ?? throw new InvalidDataException("There is no package to play.");
            if (Engine.EngineVersion != 1)
                throw new InvalidDataException($"{package.Package} was made for another story engine.");

            ManifestChapter chapter = GetChapterManifest()
                ?? throw new InvalidDataException($"{package.Package} has no chapter {LoadedSaveData?.ChapterId}.");

            TurnScreen(package);
            if (!CanvasManager.Load(chapter.Canvas ?? ""))
                throw new InvalidDataException($"The stage layout \"{chapter.Canvas}\" is missing or damaged.");

            CanvasManager.SetTextTag(LoadedSaveData);
            SetupGroupScenario();
            string script = ResourceProvider.LoadText(chapter.Path)
                ?? throw new InvalidDataException($"The script \"{chapter.Path}\" is missing.");
            return StartGameV1(script, chapter.Path!);
        }
        catch (Exception error)
        {
            ReportAndLeave(error);
            return false;
        }
    }

    /// <summary>
    /// Tells the author what a chapter asks for in vain; the player plays on without it. To find that out takes a while, and in a long
    /// story all its scripts, so nobody waits for it in the dark.
    /// </summary>
    private void TellMistakes(string name, IReadOnlyList<ScenarioCommand> commands)
    {
        // What a friend's story sells and how it ends lies with the friend.
        foreach (string mistake in FindMistakes(name, commands, ServerAccess.IsGuest ? null : Engine?.Manifest))
            Log.Mistake(mistake);
    }

    /// <summary>What a script asks for in vain, on the present stage.</summary>
    /// <param name="name">Names the script in messages.</param>
    /// <param name="commands">What is in it.</param>
    /// <param name="story">The story that it is part of; none for a script by itself.</param>
    internal static IReadOnlyList<string> FindMistakes(string name, IReadOnlyList<ScenarioCommand> commands, ScenarioManifest? story)
    {
        try
        {
            return CanvasManager.Document is { } layout
                ? ChapterCheck.FindMistakes(name, commands, layout, UIModule.LoadNicknames(), story is null ? null : new StoryCheck(story))
                : [];
        }
        catch (Exception error)
        {
            // Advice must not keep anybody from playing.
            Log.Exception(error);
            return [];
        }
    }

    /// <summary>Tells the player what is wrong with the files of a story; there is nothing to play then.</summary>
    private void ReportAndLeave(Exception error)
    {
        LogStoryError(error);
        foreach (ManifestAsset asset in GetChapterManifest()?.Assets ?? [])
            ResourceProvider.Distrust(asset.Path);

        ShowStoryError(error.Message, GiveUpStory);
    }

    /// <summary>What an author has to mend needs no more than its place, which the message names.</summary>
    private static void LogStoryError(Exception error)
    {
        if (error is ScriptException or FormatException or InvalidDataException or FileNotFoundException)
            Log.Mistake(error.Message);
        else
            Log.Exception(error);
    }

    private static void ShowStoryError(string message, Action? onOk) =>
        GlobalSceneManager.ShowMessageModal(message, MasterDataManager.I18N("STORY_ERROR"), onOk);

    /// <summary>
    /// Lets the story begin on the dark screen. Its first picture is put on stage before the screen clears.
    /// </summary>
    private IEnumerator FadeAnimation()
    {
        // A tap in the dark must not skip a line that nobody could read.
        GameUIManager ui = GameUIManager.Instance;
        ui.LockedNext = true;
        for (float waited = 0; ActiveThread is { IsReadyToPlay: false } && waited <= maxFadeDuration; waited += Clock.DeltaTime)
            yield return null;

        ui.Loading.Alive()?.Hide();

        // Two begin together, and each knows the flags that the other one has there.
        if (!IsSolo)
            yield return PartnerLink.WaitForPartner(SyncPoint.Meet(PartnerLink.Controller.Steps));

        // What the script left dark is dark for who comes back, too.
        bool staysDark = UIModule.IsDark;
        if (staysDark)
            ui.FadeScreen?.Fade(FadeScreenUI.FadeType.OUT, 0, null, FadeScreenUI.FadeColor.BLACK);

        bool isNewChapter = LoadedSaveData is { CommandId: <= 1 };
        ui.RestoreLogHistory(GetHistoryLog(withoutLastHistory: true));
        ActiveThread?.Run();
        yield return null;

        if (isNewChapter && loneScript is null && GetChapterManifest() is { Name.Length: > 0 } chapter)
            ui.FadeScreen?.ChapterName?.Show(chapter.Id, chapter.Name);

        if (!staysDark)
            yield return ui.FadeScreen?.FadeTask(FadeScreenUI.FadeType.IN, FadeSeconds, GameColors.Night);

        ui.LockedNext = false;
        if (ActiveThread.Alive() is { } thread)
            TellMistakes(thread.Name, thread.Commands);
    }
}
