using Velmora.Core.Constants;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Scenario;
using Velmora.Server;
using Velmora.Services.Platform;

namespace Velmora.Episodes;

// What follows for the game when something about the player changes.
public sealed partial class GameManager
{
    private const long Week = 7 * 24 * 3600;

    /// <summary>Who does not come back for a week is reminded of the story.</summary>
    protected override void OnStart() => Remind("REMIND_USER_IN_A_WEEK_TITLE", "REMIND_USER_IN_A_WEEK", Week, LocalNotificationIds.WeeklyReminder);

    private static void Remind(string titleKey, string messageKey, long seconds, int id)
    {
        if (NotificationManager.FindInstance() is not { } notices)
            return;

        notices.ClearNotification(id);
        if (MasterDataManager.ExistI18NKey(titleKey) && MasterDataManager.ExistI18NKey(messageKey))
            notices.Notify(MasterDataManager.I18N(titleKey), MasterDataManager.I18N(messageKey), seconds, id);
    }

    private void FollowPlayer(UserDataManager player)
    {
        player.OnCharacterNamed += RenameCharacter;
        player.OnTicketAwaited += seconds => Remind("TICKET_REFILL_TITLE", "TICKET_REFILL_MESSAGE", seconds, LocalNotificationIds.TicketRefill);
        player.OnTicketDue += () => ApiManager.FindInstance()?.RequestTicketRefill();
        player.OnNews += news =>
        {
            // The mini-games show points themselves.
            if (news.OnRead is not null || GlobalSceneManager.FindInstance()?.CurrentScene != SceneNames.MiniGames)
                GlobalSceneManager.ShowMessageModal(news.Message, news.Title, news.OnRead);
        };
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
