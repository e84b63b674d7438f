using System.Collections.Concurrent;
using Tmds.DBus.Protocol;

namespace Velmora.Engine.Platform.Notices;

/// <summary>Notices on Linux: whatever desktop it is, it listens for them on the bus of the player's session.</summary>
internal static class MessageBus
{
    private const string Service = "org.freedesktop.Notifications";

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

    /// <summary>The numbers that notices got, by their ids, and who gave them: after a restart another program's notice can have the same.</summary>
    private static readonly ConcurrentDictionary<int, (string Giver, uint Number)> Shown = [];

    public static async Task Show(Notice notice)
    {
        (string receiver, uint replaced) = Shown.GetValueOrDefault(notice.Id, (Service, 0u));
        try
        {
            Shown[notice.Id] = await Send(notice, receiver, replaced);
        }
        catch (DBusErrorReplyException) when (replaced > 0)
        {
            // Whoever showed the old one is gone, and the old one with it.
            Shown[notice.Id] = await Send(notice, Service, 0);
        }
    }

    private static Task<(string Giver, uint Number)> Send(Notice notice, string receiver, uint replaced)
    {
        // This connection lasts as long as the game: some desktops drop the notices of whoever leaves.
        DBusConnection bus = DBusConnection.Session;
        return bus
            .CallMethodAsync(Write(notice, receiver, replaced, bus), static (answer, _) => (answer.SenderAsString ?? Service, answer.GetBodyReader().ReadUInt32()))
            .WaitAsync(Patience);
    }

    private static MessageBuffer Write(Notice notice, string receiver, uint replaced, DBusConnection bus)
    {
        const int AsLongAsUsual = -1;
        string icon = Path.Combine(Resources.Folder, "Pictures", "Icon", "Icon256.png");

        using MessageWriter writer = bus.GetMessageWriter();
        writer.WriteMethodCallHeader(receiver, "/org/freedesktop/Notifications", Service, "Notify", "susssasa{sv}i");
        writer.WriteString(AppDomain.CurrentDomain.FriendlyName);
        writer.WriteUInt32(replaced);
        writer.WriteString(new Uri(icon).AbsoluteUri);
        writer.WriteString(notice.Title);

        // This one may have markup.
        writer.WriteString(notice.Text.Replace("&", "&amp;", StringComparison.Ordinal).Replace("<", "&lt;", StringComparison.Ordinal));
        writer.WriteArray(Array.Empty<string>());
        writer.WriteDictionaryEnd(writer.WriteDictionaryStart());
        writer.WriteInt32(notice.Seconds > 0 ? notice.Seconds * 1000 : AsLongAsUsual);
        return writer.CreateMessage();
    }
}
