namespace Velmora.Data.Resources.Downloads;

/// <summary>Lets all requests of the game wait for their turn, so that many downloads at once don't stand in each other's way.</summary>
public sealed partial class DownloadManager : SingletonComponent<DownloadManager>
{
    private const int MaxRemoteRequests = 5;
    private const int MaxLocalRequests = 3;

    /// <summary>Waiting and running requests, in the order in which they were made.</summary>
    private readonly List<WebRequest> queue = [];

    /// <summary>Takes a new request, which begins at once when nothing else is under way.</summary>
    public void AddDownloadQueue(WebRequest request)
    {
        queue.Insert(request.IsRepeated ? 0 : queue.Count, request);
        if (queue.Count == 1)
            BeginNext();
    }

    /// <summary>Cancels all downloads; whoever waits for one sees it fail. A request that tells the server something goes on.</summary>
    public void DestroyAllDownload()
    {
        foreach (WebRequest request in queue.Where(request => request.IsDownload))
            request.Dispose();

        queue.RemoveAll(request => request.IsLetGo);
    }

    protected override void OnWake()
    {
        if (!ClaimInstance())
            return;

        pictures.SetMaxCount(MaxPictures);
        pictures.SetMaxMemory(MaxPictureMemory);
    }

    /// <summary>After the tasks of the frame.</summary>
    protected override void OnLateFrame()
    {
        if (queue.Count > 0)
            BeginNext();
    }

    /// <summary>A request keeps its turn until its answer is read, so that a download that begins anew takes it over.</summary>
    private void BeginNext()
    {
        queue.RemoveAll(request => request.IsLetGo);
        BeginFirst(MaxRemoteRequests, queue.Where(request => !request.IsLocalFile));
        BeginFirst(MaxLocalRequests, queue.Where(request => request.IsLocalFile));
    }

    /// <summary>Those that run already count too.</summary>
    private static void BeginFirst(int count, IEnumerable<WebRequest> requests)
    {
        foreach (WebRequest request in requests.Take(count).Where(request => !request.IsStarted))
            request.Begin();
    }
}
