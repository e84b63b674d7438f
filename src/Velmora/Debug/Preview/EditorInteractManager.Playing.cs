using Velmora.Data.Resources;
using Velmora.Data.Resources.Packs;
using Velmora.Data.Stories;
using Velmora.Stage.Layout;

namespace Velmora.Debug.Preview;

// How an editor plays a story, and how it shows one place of it.
public sealed partial class EditorInteractManager
{
    /// <summary>Where previews keep their places: not where the player's own place in the game's story is.</summary>
    private const int Slot = GameManager.DEFAULT_SAVE_SLOT + 1;

    private static readonly string[] ManifestNames = ["manifest.xml", "manifest.qadp", "manifest"];

    /// <summary>The manifest for the next start.</summary>
    private string manifestText = "";

    /// <summary>The stage that the editor works on.</summary>
    private CanvasData? currentCanvas;

    /// <summary>Opens what the editor has named to read its stories from; none before that.</summary>
    private Func<ResourceProvider>? openSource;

    private EditorPreviewRunner? runner;

    protected override void OnWake() => ClaimInstance();

    protected override void OnFrame()
    {
        if (IsInPreviewMode)
            runner!.Update();
    }

    private static CanvasData? LoadLayout(string name)
    {
        var document = new CanvasData();
        return document.Load(name) ? document : null;
    }

    private static string ReadScript(EditorMessage message) => message.GetArg("scriptURL", "") is { Length: > 0 } name
        ? ResourceProvider.LoadText(name) ?? ""
        : DecodeBase64(message.GetArg("scriptBase64", ""));

    /// <summary>Plays a script or a whole story from a command on.</summary>
    private void Start(EditorMessage message)
    {
        runner?.Reset();
        GameManager.Instance.Stop();
        OpenSource(message);
        string script = ReadScript(message);
        string layout = message.GetArg("canvasURL", "");
        int command = message.GetArg("command", 0);
        if (script.Length > 0)
        {
            if (layout.Length > 0)
                currentCanvas = LoadLayout(layout);

            GameManager.Instance.PutStoryAside();
            GameManager.Instance.StartWithScript(script, currentCanvas, command, Slot, ReadStory());
        }
        else if (manifestText.Length > 0)
        {
            (int episode, int chapter) = (message.GetArg("episode", 1), message.GetArg("chapter", 1));
            var story = ScenarioManifest.Read(manifestText);
            currentCanvas = ChapterOf(story, episode, chapter)?.Canvas is { } stage ? LoadLayout(stage) : null;
            GameManager.Instance.PutStoryAside();
            GameManager.Instance.StartWithManifest(story, episode, chapter, Math.Max(1, command), Slot);
        }
    }

    /// <summary>Shows the story as it is at a command, and lets the author move what stands there.</summary>
    private void Preview(EditorMessage message)
    {
        OpenSource(message);
        string script = ReadScript(message);
        string layout = message.GetArg("canvasURL", "");
        if (manifestText.Length > 0 && ChapterOf(ScenarioManifest.Read(manifestText), message.GetArg("episode", 1), message.GetArg("chapter", 1)) is { } chapter)
        {
            script = script.Length > 0 ? script : ResourceProvider.LoadText(chapter.Path) ?? "";
            layout = layout.Length > 0 ? layout : chapter.Canvas ?? "";
        }

        if (script.Length == 0 && message.GetArg("scriptURL", "") is { Length: > 0 } missing)
            Log.Error($"There is no script \"{missing}\" for the preview.");

        if (layout.Length > 0)
            currentCanvas = LoadLayout(layout);

        if (currentCanvas is null)
        {
            Log.Error($"There is no stage \"{layout}\" for the preview.");
            return;
        }

        EditorPreviewRunner.lastScript = script;
        EditorPreviewRunner.stopCommand = message.GetArg("command", 0);
        runner ??= new EditorPreviewRunner();
        runner.Init(currentCanvas, ReadStory());
    }

    /// <summary>The story that the editor works on; none where it has no manifest, or is just writing it.</summary>
    private ScenarioManifest? ReadStory()
    {
        try
        {
            return (manifestText.Length > 0 ? manifestText : ResourceProvider.LoadText(ManifestNames[0])) is { Length: > 0 } text
                ? ScenarioManifest.Read(text)
                : null;
        }
        catch (InvalidDataException mistake)
        {
            Log.Mistake(mistake.Message);
            return null;
        }
    }

    /// <summary>Leaves what an editor shows or plays for the title, or for where two players meet.</summary>
    private void LeadBack()
    {
        if (IsInPreviewMode)
        {
            runner!.Reset();
            GameManager.Instance.EndGame(LoadHome);
        }
        else if (GameManager.Instance.IsInGame)
        {
            GameManager.Instance.LeaveEpisode(LoadHome);
        }

        // The game's own story is the chosen one again by then, and two have no title without a room.
        static void LoadHome()
        {
            if (GameManager.Instance is { IsSolo: false, IsWithPartner: false })
                GlobalSceneManager.ReloadMatchingScene();
            else
                GlobalSceneManager.LoadTitleScene();
        }
    }

    private static ManifestChapter? ChapterOf(ScenarioManifest story, int episode, int chapter) =>
        story.Episodes?.ElementAtOrDefault(episode - 1)?.Chapters?.ElementAtOrDefault(chapter - 1);

    /// <summary>Reads the story where the editor has it. The game may have read its own meanwhile.</summary>
    /// <exception cref="IOException">There is no such file.</exception>
    /// <exception cref="InvalidDataException">It is no archive.</exception>
    private void OpenSource(EditorMessage message)
    {
        if (message.GetArg("pack", "") is { Length: > 0 } pack)
        {
            ReadFrom(() => new ZipResourceProvider(pack));
            manifestText = ManifestNames.Select(ResourceProvider.LoadText).FirstOrDefault(text => !string.IsNullOrEmpty(text)) ?? "";
        }
        else if (openSource is not null)
        {
            ReadFrom(openSource);
        }
    }

    private void ReadFrom(Func<ResourceProvider> open)
    {
        ResourceProvider provider = open();
        openSource = open;
        ResourceProvider.Provider = provider;
        if (provider is IAssetMetaSource notes)
            AssetMeta.SetSource(notes);
    }
}
