namespace Velmora.Services.Platform;

/// <summary>Reminders for a time when the game may not run. A desktop has none: there the log tells of them.</summary>
public sealed class NotificationManager : SingletonComponent<NotificationManager>
{
    /// <summary>Asks for a notice after a delay; another one with the same id takes its place.</summary>
    public void Notify(string title, string message, long delaySeconds, int id) =>
        Log.Info($"Notice {id} in {delaySeconds} s: {title}");

    /// <summary>The same with an id that nobody else has, which is returned. The values go with the notice.</summary>
    public int Notify(string title, string message, long delaySeconds, IReadOnlyDictionary<string, string>? values = null)
    {
        int id = Random.Shared.Next();
        Notify(title, message, delaySeconds, id);
        return id;
    }

    public void ClearNotification(int id) => Log.Info($"No notice {id} any more");

    public void ToastNotify(string text) => Log.Info($"Notice: {text}");

    protected override void OnWake() => ClaimInstance();
}
