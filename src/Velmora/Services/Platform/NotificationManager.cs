using System.Collections;
using Velmora.Core.Util.Texts;
using Velmora.Data.Master;
using Velmora.Engine.Platform.Notices;
using Velmora.Engine.Tasks;

namespace Velmora.Services.Platform;

/// <summary>Reminders for a later time, which the desktop shows beside all windows. They come only while the game runs.</summary>
public sealed class NotificationManager : SingletonComponent<NotificationManager>
{
    private readonly Dictionary<int, FrameTask> reminders = [];

    /// <summary>
    /// Asks for a notice after a delay; another one with the same id takes its place. Where the texts are keys of the game's languages,
    /// it speaks the one that the player has chosen by then.
    /// </summary>
    public void Notify(string title, string message, long delaySeconds, int id)
    {
        ClearNotification(id);
        reminders[id] = StartTask(ShowAt(DateTimeUtility.NowUnixSeconds() + delaySeconds, id, title, message));
    }

    /// <summary>The same with an id that nobody else has, which is returned. No desktop has a use for the values.</summary>
    public int Notify(string title, string message, long delaySeconds, IReadOnlyDictionary<string, string>? values = null)
    {
        int id = Random.Shared.Next();
        Notify(title, message, delaySeconds, id);
        return id;
    }

    /// <summary>Takes back a notice that has not come yet. One that is shown stays: the next ticket, with the same id, is on its way right after it.</summary>
    public void ClearNotification(int id)
    {
        if (reminders.Remove(id, out FrameTask? reminder))
            reminder.Stop();
    }

    /// <summary>Shows a text at once, wherever the player looks; 0 seconds are as long as the desktop thinks fit.</summary>
    public void ToastNotify(string text, int duration) => DesktopNotices.Show(
        new Notice(Random.Shared.Next(), AppDomain.CurrentDomain.FriendlyName, text) { Seconds = duration, IsForPlayerInFront = true });

    protected override void OnWake() => ClaimInstance();

    /// <summary>
    /// Goes by the date, since the clock of the game can stand still while the machine sleeps, and looks at it in each frame: half a
    /// second late, the notice of one ticket would already have made way for that of the next.
    /// </summary>
    private static IEnumerator ShowAt(double second, int id, string title, string message)
    {
        while (DateTimeUtility.NowUnixSeconds() < second)
            yield return null;

        DesktopNotices.Show(new Notice(id, MasterDataManager.I18N(title), MasterDataManager.I18N(message)));
    }
}
