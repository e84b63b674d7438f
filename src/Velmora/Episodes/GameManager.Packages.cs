using Velmora.Core.Util.Files;
using Velmora.Data.Master;
using Velmora.Data.Resources;
using Velmora.Data.Stories;
using Velmora.Data.User;
using Velmora.Stage.Layout;

namespace Velmora.Episodes;

// Starts that need no server: a whole package, or one script. What they load comes through the installed resource provider.
public sealed partial class GameManager
{
    private string PackageFile => $"{PackageName}.zip";

    /// <summary>Plays the chosen story from the package that came with the game.</summary>
    /// <param name="fromStart">Gives up the place that the player has there.</param>
    /// <param name="onFailed">Follows when the player has read that the package is damaged; without it an episode is left for the title.</param>
    public void StartPackage(bool fromStart, Action? onFailed = null)
    {
        if (OpenPackage() is not { } package)
        {
            ShowStoryError(string.Format(MasterDataManager.I18N("STORY_PACKAGE_DAMAGED"), PackageFile), onFailed ?? (IsInGame ? BackToHome : null));
            return;
        }

        if (fromStart)
            ForgetPlace();

        StartWithManifest(package);
    }

    /// <summary>Plays a package, from the saved place unless a chapter or a command is given.</summary>
    /// <param name="package">The package's manifest.</param>
    /// <param name="episode">The episode's place in it, from 1.</param>
    /// <param name="chapter">The chapter's place in the episode, from 1.</param>
    /// <param name="commandID">The command to begin with, from 1.</param>
    /// <param name="slot">The save slot.</param>
    public void StartWithManifest(
        ScenarioManifest package, int episode = 1, int? chapter = null, int? commandID = null, int slot = DEFAULT_SAVE_SLOT)
    {
        SetPackageName(package.Package ?? "", isSolo: true);
        var plovra = new PlovraMasterData
        {
            PlovraId = OfflineStory?.PlovraId ?? 0,
            ChapterLockType = OfflineStory?.ChapterLockType ?? 0,
            PackageName = PackageName,
            Serial = int.TryParse(package.Version, out int edition) ? edition : 1,
        };
        UserSaveData save = LoadSaveDataCreateIfMissing(plovra.PlovraId, episode, slot);

        // Another edition may count its commands anew, or have fewer chapters.
        int last = package.Episodes?.ElementAtOrDefault(episode - 1)?.Chapters?.Count ?? 1;
        int place = chapter ?? Math.Min(save.IsReachChapterEnd ? save.ChapterId + 1 : save.ChapterId, last);
        if (chapter is not null || place != save.ChapterId || save.Serial != plovra.Serial)
        {
            save.StoryId = episode;
            save = MoveToEdition(save, place, plovra.Serial);
        }

        if (commandID is { } chosen)
        {
            (save.CommandId, save.UnreadFrom) = (chosen, 1);
            save.RestoreHistory(chosen);
        }

        StartGame(plovra, save, package);
    }

    /// <summary>Plays one script, on the stage of a layout or on the present one.</summary>
    public void StartWithScript(string script, string? canvasURL, int commandID, int slot)
    {
        CanvasData? stage = canvasURL is null ? null : new();
        if (stage?.Load(canvasURL!) != false)
            StartWithScript(script, stage, commandID, slot);
    }

    /// <summary>The same on a stage that is read already.</summary>
    /// <param name="script">The script's text.</param>
    /// <param name="stage">Its stage; none for the present one.</param>
    /// <param name="commandID">The command to begin with, from 1.</param>
    /// <param name="slot">The save slot.</param>
    /// <param name="story">The story that the script is part of, where that is known.</param>
    public void StartWithScript(string script, CanvasData? stage, int commandID, int slot, ScenarioManifest? story = null)
    {
        if (script.Length == 0)
            return;

        SetPackageName("Editor", isSolo: true);
        var plovra = new PlovraMasterData { PackageName = PackageName };
        UserSaveData save = LoadSaveDataCreateIfMissing(plovra.PlovraId, 1, slot);
        (save.CommandId, save.UnreadFrom, save.ChapterFlags) = (commandID, 1, new());
        save.RestoreHistory(commandID);
        StartGame(plovra, save, null, new LoneScript(script, stage, story));
    }

    /// <summary>Asks for a story from the machine of its author. No build plays any from there.</summary>
    public Task StartOnLocalServer(string ipaddress, string langCode, int episode, int chapter, int commandID, int slot) => Task.CompletedTask;

    /// <summary>A script that is played without a package, on a stage of its own or on the present one.</summary>
    public sealed record LoneScript(string Text, CanvasData? Stage, ScenarioManifest? Story);

    /// <summary>Lets everything that loads story content read the chosen package. None when that cannot be read, which the log tells.</summary>
    private ScenarioManifest? OpenPackage()
    {
        try
        {
            ResourceProvider.Provider = new ZipResourceProvider(
                FileUtility.CombineNames(StoryFiles.PackageFolder, PackageFile) ?? throw new InvalidDataException("This is no name of a package."),
                MasterDataManager.LanguageCode);
            return ScenarioManifest.Read(ResourceProvider.LoadText("manifest.xml") ?? throw new InvalidDataException("The package holds no manifest.xml."));
        }
        catch (Exception error)
        {
            LogStoryError(error);
            return null;
        }
    }
}
