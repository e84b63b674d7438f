namespace Velmora.Core.Constants;

public static class LocalNotificationIds
{
    /// <summary>Comes when the free tickets are full again.</summary>
    public const int TicketRefill = 10001;

    /// <summary>Comes a week after the last start of the game.</summary>
    public const int WeeklyReminder = 10002;
}
