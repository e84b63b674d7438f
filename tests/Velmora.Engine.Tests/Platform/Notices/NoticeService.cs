/*
 * Takes the place of the desktop's notification service on a given bus. Start connects and claims
 * the service's name; from then on HandleMethodAsync takes each call, adds a line to Shown and
 * answers with the notice's number, which the caller needs to replace it later.
 */
using Tmds.DBus.Protocol;

namespace Velmora.Engine.Tests.Platform.Notices;

/// <summary>Stands on a bus where a desktop shows notices, and keeps them.</summary>
internal sealed class NoticeService : IPathMethodHandler, IDisposable
{
    private readonly DBusConnection connection;
    private uint last;

    private NoticeService(string bus) => connection = new DBusConnection(bus);

    /// <summary>The number that each replaces, 0 for none, and its texts.</summary>
    public List<string> Shown { get; } = [];

    public string Path => "/org/freedesktop/Notifications";

    public bool HandlesChildPaths => false;

    public static async Task<NoticeService> Start(string bus)
    {
        var service = new NoticeService(bus);
        await service.connection.ConnectAsync();
        // The handler has to be there before the name is claimed, or a call could come in that
        // nobody answers.
        service.connection.AddMethodHandler(service);
        await service.connection.RequestNameAsync("org.freedesktop.Notifications");
        return service;
    }

    public ValueTask HandleMethodAsync(MethodContext context)
    {
        Reader request = context.Request.GetBodyReader();
        // The arguments can only be read in their order: program name, replaced number, icon,
        // summary, body. Name and icon are read just to get past them.
        request.ReadString();
        uint replaced = request.ReadUInt32();
        request.ReadString();
        Shown.Add($"{replaced} {request.ReadString()}: {request.ReadString()}");

        using MessageWriter answer = context.CreateReplyWriter("u");
        // A replaced notice keeps its number. New ones start at 1, which leaves 0 to mean none.
        answer.WriteUInt32(replaced > 0 ? replaced : ++last);
        context.Reply(answer.CreateMessage());
        return default;
    }

    public void Dispose() => connection.Dispose();
}
