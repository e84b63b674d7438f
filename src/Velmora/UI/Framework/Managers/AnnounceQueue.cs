using Velmora.Engine.UI;

namespace Velmora.UI.Framework.Managers;

/// <summary>Shows banners one at a time, in the order in which they came.</summary>
public sealed class AnnounceQueue(SceneObject layer)
{
    private readonly List<QueuedAnnouncement> entries = [];

    private bool IsShowing => entries.Any(entry => entry.Announcement.SceneObject.IsActive);

    /// <summary>Shows a banner from its template, now or when its turn comes; none when there is no such template.</summary>
    public HXUIAnnounce? Show(string path, UIParameters? parameters, Action<UIParameters>? onResult) =>
        Show<HXUIAnnounce>(path, parameters, onResult);

    /// <inheritdoc cref="Show(string, UIParameters?, Action{UIParameters}?)"/>
    public T? Show<T>(string path, UIParameters? parameters, Action<UIParameters>? onResult)
        where T : HXUIAnnounce, new()
    {
        T? announcement = HXUIManager.LoadUIBase<T>(path, layer, initialize: false);
        if (announcement is not null)
            Show(announcement, parameters, onResult);

        return announcement;
    }

    public void Show(HXUIAnnounce announcement, UIParameters? parameters, Action<UIParameters>? onResult)
    {
        bool mustWait = IsShowing;
        announcement.Order = (entries.LastOrDefault()?.Announcement.Order ?? 0) + 1;
        announcement.LeaveTable = () => Hide(announcement);
        entries.Add(new QueuedAnnouncement(announcement, parameters, onResult));

        if (mustWait)
            announcement.SceneObject.IsActive = false;
        else
            Start(entries[^1]);
    }

    /// <summary>Lets go of a banner, and shows the next one if it was its turn.</summary>
    public void Hide(HXUIAnnounce announcement)
    {
        if (entries.RemoveAll(entry => entry.Announcement == announcement) > 0 && entries.Count > 0 && !IsShowing)
            Start(entries[0]);
    }

    /// <summary>Shows the layer, or makes it invisible; banners come and go on it all the same.</summary>
    public void Enable(bool isOn) => layer.GetOrAddComponent<CanvasGroup>().SetVisible(isOn);

    /// <summary>Drops all banners without a word.</summary>
    public void Clear()
    {
        layer.DestroyChildren();
        entries.Clear();
    }

    /// <summary>Ends the banner on the screen at once, and drops those that wait.</summary>
    public void CloseAll()
    {
        foreach (QueuedAnnouncement entry in entries.Where(entry => entry.Announcement.SceneObject.IsActive).ToArray())
            entry.Announcement.HideImmediately();

        Clear();
    }

    private static void Start(QueuedAnnouncement entry) =>
        HXUIManager.InitialiseUI(entry.Announcement, entry.Parameters, entry.OnResult);

    private sealed record QueuedAnnouncement(HXUIAnnounce Announcement, UIParameters? Parameters, Action<UIParameters>? OnResult);
}
