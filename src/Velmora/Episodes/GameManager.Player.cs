using Velmora.Core.Constants;
using Velmora.Core.Util.Texts;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.Tasks;
using Velmora.Scenario;
using Velmora.Server;
using Velmora.Services.Platform;

namespace Velmora.Episodes;

// What follows for the game when something about the player changes.
public sealed partial class GameManager
{
    /// <summary>The most letters of the main character's name.</summary>
    public const int LongestName = 10;

    private const int Man = 2;

    private FrameTask? ticket;

    /// <summary>The name to propose for the main character: the one that it has here, or had elsewhere, or one that suits.</summary>
    public string ProposedName
    {
        get
        {
            if (PlayerName.Length > 0)
                return PlayerName;

            if (UserDataManager.Instance.UserLocal.DefaultName is { Length: > 0 } ofPlayer)
                return ofPlayer;

            bool isMan = MasterDataManager.GetPlovraMasterData(AppUtility.GetPackageName())?.Sex == Man;
            return MasterDataManager.I18N(isMan ? "DEFAULT_MALE_NAME" : "DEFAULT_FEMALE_NAME");
        }
    }

    public static bool IsValidName(string name) =>
        TextValidation.IsValidName(name, MasterDataManager.GetIntConstant("max_name_size", LongestName));

    private void FollowPlayer(UserDataManager player)
    {
        player.OnCharacterNamed += RenameCharacter;
        player.OnEpisodeSaveDirty += isDirty => LoadedPlovraSaveData?.IsDirty = isDirty;
        player.OnTicketDue += FetchTicket;
        player.OnTicketExpected += () => NotificationManager.FindInstance()?.Notify(
            "TICKET_REFILL_TITLE",
            "TICKET_REFILL_MESSAGE",
            player.GetTimeTillRefillTicekt(),
            LocalNotificationIds.TicketRefill);
        player.OnNews += news =>
        {
            // The mini-games show points themselves.
            if (news.OnRead is not null || GlobalSceneManager.FindInstance()?.CurrentScene != SceneNames.MiniGames)
                GlobalSceneManager.ShowMessageModal(news.Message, news.Title, news.OnRead);
        };
    }

    /// <summary>The free ticket waits for a server that is away.</summary>
    private void FetchTicket()
    {
        ticket?.Stop();
        ticket = StartTask(ServerRetry.UntilAccepted(ApiManager.Instance.RequestTicketRefill));
    }

    private void RenameCharacter(string name)
    {
        if (LoadedPlovraSaveData is { } save)
        {
            save.NickName = name;
            save.IsDirty = true;
            WriteData(save);
        }

        UpdateRemoteUserData();
        SceneStateManager.ReapplyState(Engine);
    }
}
