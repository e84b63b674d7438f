using System.Collections;
using Velmora.Data.Master;
using Velmora.Data.Resources.Downloads;
using Velmora.Data.Stories;
using Velmora.Debug.Preview;
using Velmora.Engine.Tasks;
using Velmora.Server;
using Velmora.Server.Transport;

namespace Velmora.Episodes;

// What the pages around a story show of it: its name, and pictures from its package.
public sealed partial class GameManager
{
    /// <summary>The picture behind a story's title page.</summary>
    public const string TitlePicture = "title.png";

    /// <summary>Holds a picture of each ending, named after its number.</summary>
    public const string EndingPictures = "endings/";

    /// <summary>Holds a folder for each character that a player can choose, with a picture of each look.</summary>
    public const string FigurePictures = "figures/";

    /// <summary>A server that answers so often and still lacks a file has none.</summary>
    private const int MostTriesForFigures = 5;

    /// <summary>The chosen story's manifest while no episode runs.</summary>
    private ScenarioManifest? cover;

    /// <summary>
    /// Lets the pages around the chosen story load its pictures, and hands over its manifest; none when that cannot be had.
    /// </summary>
    public FrameTask OpenCover(Action<ScenarioManifest?>? onOpened = null)
    {
        return StartTask(Open());

        IEnumerator Open()
        {
            bool isReadOffline = NetworkManager.IsServerLeft && CanReadOffline;
            if (isReadOffline || MasterDataManager.GetPlovraMasterData(AppUtility.GetPackageName()) is not { IsOffered: true } story)
            {
                onOpened?.Invoke(Engine?.Manifest ?? OpenPackage());
                yield break;
            }

            yield return FindManifest(story, story.Serial, manifest => cover = manifest);

            // Whoever has left the title meanwhile reads from elsewhere.
            if (!IsInGame && !EditorInteractManager.IsInPreviewMode)
                InstallResourceProvider();

            yield return FetchPictures(story, cover?.GetAssets() ?? []);
            onOpened?.Invoke(cover);
        }
    }

    /// <summary>
    /// The same for two who choose from it who they are, which takes all figures. A line that breaks meanwhile holds them up, but does not
    /// lead out of the story. To be run by the page that needs it.
    /// </summary>
    public IEnumerator OpenFigures(Action<ScenarioManifest?> onOpened)
    {
        for (int tries = 0; tries < MostTriesForFigures; tries++)
        {
            ScenarioManifest? found = null;
            yield return OpenCover(manifest => found = manifest);
            if (HasFigures(found))
            {
                onOpened(found);
                yield break;
            }

            // A server that was started anew has the files at another address.
            int story = MasterDataManager.GetPlovraMasterData(AppUtility.GetPackageName())!.PlovraId;
            yield return ServerRetry.UntilAccepted(() => ApiManager.Instance.RequestProductPage(story), WayOutOfRoom);
        }

        onOpened(null);
    }

    /// <summary>Whether all that the server has for those pages is here. Where it has no story there is nothing to wait for.</summary>
    private static bool HasFigures(ScenarioManifest? story) =>
        MasterDataManager.GetPlovraMasterData(AppUtility.GetPackageName()) is not { IsOffered: true } offered
        || (story is not null && FindMissing(offered, story.GetAssets().Where(file => IsFigure(file.Path!))).Count == 0);

    private static bool IsFigure(string path) => path.StartsWith(FigurePictures, StringComparison.Ordinal);

    /// <summary>Brings here what no chapter has brought yet. Without it the pages show something else.</summary>
    private static IEnumerator FetchPictures(PlovraMasterData story, IEnumerable<ManifestAsset> files)
    {
        string[] missing =
        [
            .. FindMissing(story, files.Where(file => IsOfCover(file.Path!)))
                .Select(file => file.Hash)
                .OfType<string>()
                .Distinct(),
        ];
        if (missing.Length == 0)
            yield break;

        ServerAnswer asked = ApiManager.Instance.RequestPlovraResource(story.PlovraId, story.PackageName, missing);
        yield return asked;

        IReadOnlyDictionary<string, DownloadFileInfo> offers = MasterDataManager.Instance.PlovraResourceResponseData;
        if (asked.IsAccepted)
        {
            yield return DownloadManager.Instance.DownloadFiles(
                story.PackageName, [.. missing.Select(hash => offers.GetValueOrDefault(hash)).OfType<DownloadFileInfo>()], new Outcome(), _ => { });
        }
    }

    private static bool IsOfCover(string path) =>
        path == TitlePicture
        || path.StartsWith(EndingPictures, StringComparison.Ordinal)
        || IsFigure(path);
}
