using System.Collections;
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
    public ServerAnswer RequestEpisodeStart(int plovraId, int episodeId, int chapterId, int saveSlot) => SendStart(
            "050008", plovraId, episodeId, chapterId, saveSlot, namesEpisode: false, ApiHeaders.Progress);

    /// <summary>Opens the next chapter of an episode.</summary>
    public ServerAnswer RequestUserStoryOpen(int plovraId, int episodeId, int chapterId, int saveSlot) => SendStart(
            "050008", plovraId, episodeId, chapterId, saveSlot, namesEpisode: true, ApiHeaders.Version);

    /// <summary>Puts the save back to the start of its chapter.</summary>
    public ServerAnswer RequestUserStoryRestart(int plovraId, int episodeId, int chapterId, int saveSlot) => SendStart(
            "050009", plovraId, episodeId, chapterId, saveSlot, namesEpisode: true, headers: null);

    /// <summary>Forgets an episode's save on the server, then also here.</summary>
    public ServerAnswer RequestUserStoryReset(UserSaveData save)
    {
        (int plovraId, int episodeId, int slot) = (save.PlovraId, save.EpisodeId, save.SaveSlot);
        return Send(
            [new("050006", ("plovra_id", Digits(plovraId)), ("episode_id", Digits(episodeId)), ("save_slot", Digits(slot)))],
            then: () =>
            {
                GameManager.DeleteBackupData(plovraId, episodeId);
                GameManager.DeleteSaveData(plovraId, episodeId, slot);
            });
    }

    /// <summary>Uploads those of the saves that have changed; with nothing changed nothing is sent.</summary>
    public ServerAnswer RequestSaveUserData(UserSaveData? save, UserPlovraSaveData? plovraSave)
    {
        bool sendsSave = save is { IsDirty: true };
        bool sendsName = plovraSave is { IsDirty: true };
        if (!sendsSave && !sendsName)
        {
            var nothing = new ServerAnswer();
            nothing.Accept();
            return nothing;
        }

        ApiCommand? sentSave = sendsSave ? SaveUpload(save!) : null;
        ApiCommand? sentName = sendsName ? NameUpload(plovraSave!) : null;
        ApiCommand? volumes = save is null ? null : VolumeReport(save);
        return Send([.. new[] { sentSave, sentName, volumes }.OfType<ApiCommand>()], ApiHeaders.Quiet, ClearMarks);

        // What has changed since it was sent still has to be sent.
        void ClearMarks()
        {
            if (sentSave?.SaysTheSameAs(SaveUpload(save!)) == true)
                save!.IsDirty = false;

            if (sentName?.SaysTheSameAs(NameUpload(plovraSave!)) != true)
                return;

            // The next run must not send it once more.
            plovraSave!.IsDirty = false;
            GameManager.WriteData(plovraSave);
        }
    }

    /// <summary>Ends a story, and announces the bonus that the server gives for it.</summary>
    public ServerAnswer RequestStoryEnd(UserSaveData save)
    {
        return Run<ServerAnswer>(End);

        IEnumerator End(ServerAnswer answer)
        {
            ServerAnswer sent = Send(
                [
                    new("050017", ("plovra_id", Digits(save.PlovraId)), ("episode_id", Digits(save.EpisodeId)), ("chapter_id", Digits(save.ChapterId))),
                    SaveUpload(save),
                    AccountStatus,
                ]);
            yield return sent;
            if (!sent.IsAccepted || !UserDataManager.Instance.HasEpisodeBonus)
            {
                answer.EndAs(sent);
                yield break;
            }

            UserDataManager.Instance.AnnounceEpisodeBonus(answer.Accept);
            yield return answer;
        }
    }

    /// <summary>Lets the server note that something has happened now.</summary>
    public ServerAnswer UpdateTimeStamp(TimeStampType type) => Send(
        [
            new(
                "050010",
                ("last_login", type is TimeStampType.LOGIN),
                ("last_ticket_consumed", type is TimeStampType.TICKET_CONSUMED),
                ("last_local_purchase", type is TimeStampType.LOCAL_PURCHASE),
                ("last_remote_purchase", type is TimeStampType.REMOTE_PURCHASE)),
        ]);

    /// <summary>Asks for the free ticket whose time has come; the wait for the next one begins. Nobody who reads has to know.</summary>
    public ServerAnswer RequestTicketRefill() => Send([new("050011"), AccountStatus],
        ApiHeaders.Quiet,
        then: () => UserDataManager.Instance.ActivateTicketRefillTimer());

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

    private ServerAnswer SendStart(
        string id,
        int plovraId,
        int episodeId,
        int chapterId,
        int saveSlot,
        bool namesEpisode,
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
            headers);
}
