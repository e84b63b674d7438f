using Velmora.Core.Util.Files;
using Velmora.Data.Master;
using Velmora.Data.Resources;
using Velmora.Data.User;
using Velmora.Server;
using Velmora.Server.Transport;
using Velmora.UI.Game;

namespace Velmora.Episodes;

// Reading on while the server is away: the story comes from the package beside the game, and the player's place stays the same one.
public sealed partial class GameManager
{
    /// <summary>Whether the chosen story came with the game, for one player. Two cannot read on without the server.</summary>
    private bool CanReadOffline => IsSolo && FileUtility.CombineNames(StoryFiles.PackageFolder, $"{AppUtility.GetPackageName()}.zip") is { } package
        && File.Exists(package);

    /// <summary>The story as the server has described it, which keeps its number, and so the player's place; none for one that it never named.</summary>
    private PlovraMasterData? OfflineStory => NetworkManager.IsServerLeft ? MasterDataManager.GetPlovraMasterData(PackageName) : null;

    /// <summary>
    /// The way out for a player who waits for the server in vain: to read on without it or, where that cannot be, to give up. Whoever is
    /// under way with a partner gives up for both.
    /// </summary>
    public WayOut? FindWayOut(Action? readOn, Action? giveUp = null) =>
        IsWithPartner ? WayOutOfRoom
        : readOn is not null && CanReadOffline ? new("OFFLINE_MESSAGE", "OFFLINE_READ", readOn)
        : giveUp is not null ? new("NETWORK_DEFAULT_ERROR", "BUTTON_CANCEL", giveUp)
        : null;

    /// <summary>The server counts again: the chapter that is played ends with it.</summary>
    public void TakeBackStory()
    {
        if (LoadedPlovraData is { PlovraId: > 0 } played)
            LoadedPlovraData = MasterDataManager.GetPlovraMasterData(played.PlovraId) ?? played;
    }

    /// <summary>Goes on behind a chapter that the server cannot be told of now.</summary>
    private void EndChapterOffline(UserSaveData save)
    {
        if (IsNextChapterForSale)
        {
            GlobalSceneManager.ShowMessageModal(MasterDataManager.I18N("OFFLINE_PRICE"), MasterDataManager.I18N("TITLE_ERROR"), BackToHome);
            return;
        }

        Remember(save.EpisodeId, save);
        if (GetChapterManifest(1) is null)
        {
            RememberEnding(save);
            ReachChapterEnd();
            GameUIManager.Instance.FadeScreen?.Clear(FadeSeconds);
            ShowEnding(UserDataManager.EndingOf(save.ChapterFlags));
            return;
        }

        BeginChapter(save, save.ChapterId + 1);
        Darken(ReadOn);
    }

    /// <summary>Goes on with the story. While the curtain closed the server may have come back.</summary>
    private void ReadOn()
    {
        if (AppManager.HasToLogIn)
            EndGame(AppManager.Instance.LogInAgain);
        else if (NetworkManager.IsServerLeft)
            StartPackage(fromStart: false);
        else
            AppManager.Instance.StartLastEpisodeGroupScenario(BackToHome);
    }

    /// <summary>Lets the server hear of a chapter's end later, or of a new beginning.</summary>
    private static void Remember(int episodeId, UserSaveData? end)
    {
        UserDataManager user = UserDataManager.Instance;
        user.Memory.Missed.Add(ToStep(episodeId, end));
        user.SaveMemory();
    }

    /// <summary>Keeps how a story ended, should the server lose it.</summary>
    private static void RememberEnding(UserSaveData end)
    {
        UserDataManager user = UserDataManager.Instance;
        PlayerMemory.Step ending = ToStep(end.EpisodeId, end);
        user.Memory.Endings.RemoveAll(ending.IsSameAs);
        user.Memory.Endings.Add(ending);
        user.SaveMemory();
        user.CountKnownEndings();
    }

    private static PlayerMemory.Step ToStep(int episodeId, UserSaveData? end) => new()
    {
        Package = AppUtility.GetPackageName(),
        EpisodeId = episodeId,
        ChapterId = end?.ChapterId ?? 0,
        CommandId = end?.CommandId ?? 0,
        Serial = end?.Serial ?? 0,
        ChapterFlags = end?.ChapterFlags.ToJson() ?? "",
    };
}
