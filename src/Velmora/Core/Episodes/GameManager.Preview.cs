using Velmora.Core.Util.Files;
using Velmora.Data.Master;
using Velmora.Data.Resources;
using Velmora.Data.User;
using Velmora.Scenario;
using Velmora.Stage;

namespace Velmora.Core.Episodes;

// Starts that need no server: a whole package, or one script. What they load comes through the installed resource provider.
public sealed partial class GameManager
{
    /// <summary>Whether the player stands somewhere in the chosen story, and not at its end.</summary>
    public static bool HasPlaceToContinue() => LoadSaveData(plovraId: 0, episodeId: 1, DEFAULT_SAVE_SLOT) is { IsReachChapterEnd: false };

    /// <summary>Plays the chosen story from the package that came with the game. One that cannot be read is told to the player.</summary>
    public void StartPackage(bool fromStart)
    {
        string name = $"{PackageName}.zip";
        try
        {
            ResourceProvider.Provider = new ZipResourceProvider(
                FileUtility.CombineNames(StoryFiles.PackageFolder, name) ?? throw new InvalidDataException("This is no name of a package."));
            string manifest = ResourceProvider.LoadText("manifest.xml") ?? throw new InvalidDataException("It holds no manifest.xml.");
            if (fromStart)
            {
                DeleteSaveData(plovraId: 0, episodeId: 1, DEFAULT_SAVE_SLOT);
                DeleteBackupData(plovraId: 0, episodeId: 1);
            }

            StartWithManifest(manifest);
        }
        catch (Exception error)
        {
            Log.Exception(error);
            ShowStoryError(string.Format(MasterDataManager.I18N("STORY_PACKAGE_DAMAGED"), name), null);
        }
    }

    /// <summary>Plays a package, from the saved place unless a chapter or a command is given.</summary>
    /// <param name="manifest">The text of the manifest.</param>
    /// <param name="episode">The episode's place in it, from 1.</param>
    /// <param name="chapter">The chapter's place in the episode, from 1.</param>
    /// <param name="commandID">The command to begin with, from 1.</param>
    /// <param name="slot">The save slot.</param>
    public void StartWithManifest(
        string manifest, int episode = 1, int? chapter = null, int? commandID = null, int slot = DEFAULT_SAVE_SLOT)
    {
        ScenarioManifest package = XmlFileSerializer.FromXmlText<ScenarioManifest>(manifest)!;
        SetPackageName(package.Package ?? "", isSolo: true);

        var plovra = new PlovraMasterData { PackageName = PackageName, Serial = int.TryParse(package.Version, out int edition) ? edition : 1 };
        UserSaveData save = LoadSaveDataCreateIfMissing(plovra.PlovraId, episode, slot);

        // Another edition may count its commands anew.
        bool isPlaceKnown = save.ChapterId > 0 && save.Serial == plovra.Serial;
        save.StoryId = episode;
        save.Serial = plovra.Serial;
        if (chapter is not null || !isPlaceKnown)
            BeginChapter(save, chapter ?? Math.Max(1, save.ChapterId));

        save.CommandId = commandID ?? save.CommandId;
        StartGame(plovra, save, package);
    }

    /// <summary>Plays one script, on the stage of a layout or on the present one.</summary>
    public void StartWithScript(string script, string? canvasURL, int commandID, int slot)
    {
        if (script.Length == 0 || (canvasURL is not null && !CanvasManager.Load(canvasURL)))
            return;

        SetPackageName("Editor", isSolo: true);
        var plovra = new PlovraMasterData { PackageName = PackageName };
        UserSaveData save = LoadSaveDataCreateIfMissing(plovra.PlovraId, 1, slot);
        save.CommandId = commandID;
        StartGame(plovra, save, null, script);
    }
}
