using System.Collections.Concurrent;
using Tmds.DBus.Protocol;

namespace Velmora.Engine.Platform.Notices;

/// <summary>Notices on Linux: whatever desktop it is, it listens for them on the bus of the player's session.</summary>
internal static class MessageBus
{
    private const string Service = "org.freedesktop.Notifications";

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

    /// <summary>The numbers that the desktop gave to notices, by their ids.</summary>
    private static readonly ConcurrentDictionary<int, uint> Shown = [];

    public static async Task Show(Notice notice)
    {
        // This connection lasts as long as the game: some desktops drop the notices of whoever leaves.
        DBusConnection bus = DBusConnection.Session;
        Shown[notice.Id] = await bus.CallMethodAsync(Write(notice, bus), static (answer, _) => answer.GetBodyReader().ReadUInt32()).WaitAsync(Patience);
    }

    private static MessageBuffer Write(Notice notice, DBusConnection bus)
    {
        const int AsLongAsUsual = -1;
        string icon = Path.Combine(Resources.Folder, "Pictures", "Icon", "Icon256.png");

        using MessageWriter writer = bus.GetMessageWriter();
        writer.WriteMethodCallHeader(Service, "/org/freedesktop/Notifications", Service, "Notify", "susssasa{sv}i");
        writer.WriteString(AppDomain.CurrentDomain.FriendlyName);
        writer.WriteUInt32(Shown.GetValueOrDefault(notice.Id));
        writer.WriteString(new Uri(icon).AbsoluteUri);
        writer.WriteString(notice.Title);

        // This one may have markup.
        writer.WriteString(notice.Text.Replace("&", "&amp;", StringComparison.Ordinal).Replace("<", "&lt;", StringComparison.Ordinal));
        writer.WriteArray(Array.Empty<string>());
        writer.WriteDictionaryEnd(writer.WriteDictionaryStart());
        writer.WriteInt32(AsLongAsUsual);
        return writer.CreateMessage();
    }
}
