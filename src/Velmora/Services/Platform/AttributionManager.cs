using System.Collections;
using Velmora.Core.Constants;

namespace Velmora.Services.Platform;

/// <summary>
/// Tells the makers where players come from and how far they get. A desktop has no service for that: there the log tells.
/// </summary>
public sealed class AttributionManager : SingletonComponent<AttributionManager>
{
    private const string FirstMatchingSetting = "DONE_FIRST_MATCHING";

    private bool isInitialized;

    /// <summary>The one live manager; made beside the others where the scene brings none.</summary>
    public static AttributionManager Instantiate() => FindInstance()
        ?? new SceneObject(nameof(AttributionManager), GlobalSceneManager.FindInstance()?.SceneObject).AddComponent<AttributionManager>();

    /// <summary>Begins with the first login of a run.</summary>
    public void Initialize()
    {
        if (isInitialized)
            return;

        isInitialized = true;
        Log.Info($"There is no service that tells where players come from on a desktop. Store: {AppUtility.GetStoreName()}");
    }

    /// <summary>Whose events follow.</summary>
    public void SetCustomerUserId(string id) => Log.Info($"Events of player {id}");

    public void SendFirstPlay() => Send(AttributionEventNames.FirstPlay);

    public void SendLogin() => Send(AttributionEventNames.Login);

    public void SendChapterCompleted(string chapterId) => Send(AttributionEventNames.ChapterCompleted, ("chapterid", chapterId));

    public void SendEpisodeCompleted(string episodeId) => Send(AttributionEventNames.EpisodeCompleted, ("episodeid", episodeId));

    /// <summary>Once for each installation; a try that fails counts too.</summary>
    public void SendFirstMatching(int userId)
    {
        if (Settings.GetInt(FirstMatchingSetting) == 1)
            return;

        Settings.SetInt(FirstMatchingSetting, 1);
        Settings.Save();
        Send(AttributionEventNames.FirstMatching, ("user_id", $"{userId}"));
    }

    protected override void OnWake() => ClaimInstance();

    /// <summary>The game knows no login before its first one.</summary>
    protected override void OnStart()
    {
        if (!AppUtility.HasUuid())
            StartTask(TellFirstPlay());
    }

    /// <summary>The game begins before its window is there, and without one nobody plays.</summary>
    private IEnumerator TellFirstPlay()
    {
        while (GameLoop.IsPaused)
            yield return null;

        SendFirstPlay();
    }

    private static void Send(string name, params (string Name, string Value)[] parameters) =>
        Log.Info($"Event {name} {string.Join(", ", parameters.Select(parameter => $"{parameter.Name}={parameter.Value}"))}".TrimEnd());
}
