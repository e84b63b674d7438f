using System.Globalization;
using Velmora.Audio;
using Velmora.Data.User;
using Velmora.Server.Transport;
using Velmora.Wire;
using static Velmora.Server.Transport.ApiCommand;

namespace Velmora.Server;

// The saves of a player alone, and what comes with time.
public partial class ApiManager
{
    /// <summary>The moments that the server keeps of a player.</summary>
    public enum TimeStampType
    {
        LOGIN = 0,
        TICKET_CONSUMED = 1,
        LOCAL_PURCHASE = 2,
        REMOTE_PURCHASE = 3,
    }

    /// <summary>Goes on with an episode that was under way, and takes over the server's save of it.</summary>
    public void RequestEpisodeStart(
        int plovraId, int episodeId, int chapterId, int saveSlot, Action? onSuccess = null, Action? onFailed = null) => SendStart(
            "050008", plovraId, episodeId, chapterId, saveSlot, namesEpisode: false, onSuccess, onFailed, ApiHeaders.Progress);

    /// <summary>Opens the next chapter of an episode.</summary>
    public void RequestUserStoryOpen(
        int plovraId, int episodeId, int chapterId, int saveSlot, Action? onSuccess = null, Action? onFailed = null) => SendStart(
            "050008", plovraId, episodeId, chapterId, saveSlot, namesEpisode: true, onSuccess, onFailed, ApiHeaders.Version);

    /// <summary>Puts the save back to the start of its chapter.</summary>
    public void RequestUserStoryRestart(
        int plovraId, int episodeId, int chapterId, int saveSlot, Action? onSuccess = null, Action? onFailed = null) => SendStart(
            "050009", plovraId, episodeId, chapterId, saveSlot, namesEpisode: true, onSuccess, onFailed, headers: null);

    /// <summary>Forgets an episode's save on the server, then also here.</summary>
    public void RequestUserStoryReset(UserSaveData save, Action? onSuccess = null, Action? onFailed = null)
    {
        (int plovraId, int episodeId, int slot) = (save.PlovraId, save.EpisodeId, save.SaveSlot);
        Send(
            [new("050006", ("plovra_id", Digits(plovraId)), ("episode_id", Digits(episodeId)), ("save_slot", Digits(slot)))],
            () =>
            {
                GameManager.DeleteBackupData(plovraId, episodeId);
                GameManager.DeleteSaveData(plovraId, episodeId, slot);
                onSuccess?.Invoke();
            },
            onFailed);
    }

    /// <summary>Uploads those of the saves that have changed; with nothing changed nothing is sent.</summary>
    public void RequestSaveUserData(
        UserSaveData? save, UserPlovraSaveData? plovraSave, Action? onSuccess = null, Action? onFailed = null)
    {
        bool sendsSave = save is { IsDirty: true };
        bool sendsName = plovraSave is { IsDirty: true };
        if (!sendsSave && !sendsName)
        {
            onSuccess?.Invoke();
            return;
        }

        ApiCommand? sentSave = sendsSave ? SaveUpload(save!) : null;
        ApiCommand? sentName = sendsName ? NameUpload(plovraSave!) : null;
        ApiCommand? volumes = save is null ? null : VolumeReport(save);
        Send([.. new[] { sentSave, sentName, volumes }.OfType<ApiCommand>()], ClearMarks, onFailed, ApiHeaders.Quiet);

        // What has changed since it was sent still has to be sent.
        void ClearMarks()
        {
            if (sentSave?.SaysTheSameAs(SaveUpload(save!)) == true)
                save!.IsDirty = false;

            if (sentName?.SaysTheSameAs(NameUpload(plovraSave!)) == true)
                plovraSave!.IsDirty = false;

            onSuccess?.Invoke();
        }
    }

    /// <summary>Ends a story, and announces the bonus that the server gives for it.</summary>
    public void RequestStoryEnd(UserSaveData save, Action? onSuccess = null, Action? onFailed = null) => Send(
        [
            new("050017", ("plovra_id", Digits(save.PlovraId)), ("episode_id", Digits(save.EpisodeId)), ("chapter_id", Digits(save.ChapterId))),
            SaveUpload(save),
            AccountStatus,
        ],
        () =>
        {
            if (UserDataManager.Instance.HasEpisodeBonus)
                UserDataManager.Instance.AnnounceEpisodeBonus(onSuccess);
            else
                onSuccess?.Invoke();
        },
        onFailed);

    /// <summary>Lets the server note that something has happened now.</summary>
    public void UpdateTimeStamp(TimeStampType type, Action? onSuccess = null, Action? onFailed = null) => Send(
        [
            new(
                "050010",
                ("last_login", type is TimeStampType.LOGIN),
                ("last_ticket_consumed", type is TimeStampType.TICKET_CONSUMED),
                ("last_local_purchase", type is TimeStampType.LOCAL_PURCHASE),
                ("last_remote_purchase", type is TimeStampType.REMOTE_PURCHASE)),
        ],
        onSuccess,
        onFailed);

    /// <summary>Asks for the free ticket whose time has come; the wait for the next one begins. Nobody who reads has to know.</summary>
    public void RequestTicketRefill(Action? onSuccess = null, Action? onFailed = null) => Send(
        [new("050011"), AccountStatus],
        () =>
        {
            UserDataManager.Instance.ActivateTicketRefillTimer();
            onSuccess?.Invoke();
        },
        onFailed,
        ApiHeaders.Quiet);

    private static ApiCommand SaveUpload(UserSaveData save) => new(
        "050004",
        ("plovra_id", Digits(save.PlovraId)),
        ("episode_id", Digits(save.EpisodeId)),
        ("story_id", Digits(save.StoryId)),
        ("point", Digits(save.Point)),
        ("chapter_id", Digits(save.ChapterId)),
        ("command_id", Digits(save.CommandId)),
        ("save_slot", Digits(save.SaveSlot)),
        ("data", save.Data.ToJson()));

    private static ApiCommand NameUpload(UserPlovraSaveData save) =>
        new("050015", ("plovra_id", Digits(save.PlovraId)), ("nickname", save.NickName));

    /// <summary>How loud the machine is, nobody tells the game.</summary>
    private static ApiCommand VolumeReport(UserSaveData save) => new(
        "011006",
        ("plovra_id", Digits(save.PlovraId)),
        ("episode_id", Digits(save.EpisodeId)),
        ("chapter_id", Digits(save.ChapterId)),
        ("systemvol", Volume(0)),
        ("appvol", Volume(AudioManager.GetVolume(AudioGroup.GroupType.Master))));

    private static WireValue Volume(float volume) => volume.ToString("G7", CultureInfo.InvariantCulture);

    private void SendStart(
        string id,
        int plovraId,
        int episodeId,
        int chapterId,
        int saveSlot,
        bool namesEpisode,
        Action? onSuccess,
        Action? onFailed,
        Dictionary<string, string>? headers) => Send(
            [
                new(
                    id,
                    ("plovra_id", Digits(plovraId)),
                    ("episode_id", Digits(episodeId)),
                    ("chapter_id", Digits(chapterId)),
                    ("save_slot", Digits(saveSlot))),
                AccountStatus,
                new("050005", ("plovra_id", Digits(plovraId)), ("episode_id", namesEpisode ? Digits(episodeId) : null)),
                new("050014", ("plovra_id", Digits(plovraId))),
            ],
            StoreStart,
            _ => onSuccess?.Invoke(),
            onFailed,
            headers);
}
