/*
 * Starts a private dbus-daemon in a temporary folder and sends notices with MessageBus.Show to a
 * NoticeService that records them. StartBus has to run before the first Show, as it sets the
 * variable that names the bus. Dispose ends the daemon before it deletes the folder with its
 * socket.
 */
using System.Diagnostics;
using Velmora.Engine.Platform.Notices;

namespace Velmora.Engine.Tests.Platform.Notices;

public sealed class MessageBusTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("velmora-bus-");
    private Process? bus;

    public void Dispose()
    {
        bus?.Kill();
        bus?.Dispose();
        folder.Delete(recursive: true);
    }

    [FactOn("Linux", "Elsewhere no bus carries notices.")]
    public async Task A_notice_replaces_the_one_with_its_id_but_none_of_a_desktop_that_began_anew()
    {
        string address = StartBus();
        using (NoticeService desktop = await NoticeService.Start(address))
        {
            await MessageBus.Show(new Notice(7, "Ticket", "Read <on> & on."));
            await MessageBus.Show(new Notice(8, "Week", ""));
            await MessageBus.Show(new Notice(8, "Next week", ""));
            // The service numbers new notices from 1, so Ticket gets 1 and Week gets 2, which Next
            // week then replaces. In the text & and < are escaped, > is not.
            Assert.Equal(["0 Ticket: Read &lt;on> &amp; on.", "0 Week: ", "2 Next week: "], desktop.Shown);
        }

        using NoticeService other = await NoticeService.Start(address);
        // The new service counts from 1 again, so the 2 remembered for id 8 must not be sent to
        // it.
        await MessageBus.Show(new Notice(8, "Later", ""));
        await MessageBus.Show(new Notice(8, "Still later", ""));
        Assert.Equal(["0 Later: ", "1 Still later: "], other.Shown);
    }

    /// <summary>The game looks for its bus where the session says.</summary>
    private string StartBus()
    {
        string socket = Path.Combine(folder.FullName, "socket");
        string address = $"unix:path={socket}";
        bus = Process.Start("dbus-daemon", ["--session", "--nofork", "--nopidfile", $"--address={address}"]);
        // The daemon makes its socket some time after it starts, and nobody can connect before
        // that.
        Patience.WaitUntil(() => File.Exists(socket));
        Environment.SetEnvironmentVariable("DBUS_SESSION_BUS_ADDRESS", address);
        return address;
    }
}
