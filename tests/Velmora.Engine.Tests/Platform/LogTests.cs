/*
 * Checks the two ways a log entry takes: to the listeners of Log.Written, which hear it when
 * Log.Pump runs, and to the file named by Log.WriteTo, which needs no Pump. The log is static, so
 * Dispose resets it along with AppPaths. The file tests call Log.Reset before they read, so that
 * the log is finished with the file.
 */
using Velmora.Engine.Platform;

namespace Velmora.Engine.Tests.Platform;

public sealed class LogTests : IDisposable
{
    public void Dispose()
    {
        Log.Reset();
        AppPaths.Reset();
    }

    [Fact]
    public void Listeners_hear_entries_of_all_threads_on_the_thread_that_runs_the_frame()
    {
        var heard = new List<(LogEntry Entry, int Thread)>();
        Log.Written += entry => heard.Add((entry, Environment.CurrentManagedThreadId));

        var writer = new Thread(() =>
        {
            Log.Info("one");
            Log.Error("two");
        });
        writer.Start();
        // After Join both entries have been logged, so an empty list means that they wait for Pump
        // and not that the thread is late.
        writer.Join();
        Assert.Empty(heard);

        Log.Pump();

        Assert.Equal([(LogKind.Info, "one"), (LogKind.Error, "two")], heard.Select(item => (item.Entry.Kind, item.Entry.Message)));
        Assert.All(heard, item => Assert.Equal(Environment.CurrentManagedThreadId, item.Thread));
        Assert.Empty(heard[0].Entry.Stack);
        // An error brings the stack of its call, while the Info entry above has none. The lambda's
        // frame carries the name of the method around it.
        Assert.Contains(nameof(Listeners_hear_entries_of_all_threads_on_the_thread_that_runs_the_frame), heard[1].Entry.Stack);
    }

    [Fact]
    public void A_listener_that_logs_or_fails_does_not_hold_up_the_frame()
    {
        int calls = 0;
        Log.Written += entry =>
        {
            calls++;
            Log.Warning("again");
            throw new InvalidOperationException("listener");
        };
        Log.Info("first");

        Log.Pump();
        // The warning logged by the listener waits for the next Pump. If Pump also handed out what
        // is added while it runs, this listener would keep it busy forever. The exception does not
        // reach the caller either.
        Assert.Equal(1, calls);
        Log.Pump();
        Assert.Equal(2, calls);
    }

    [Fact]
    public void An_exception_carries_its_own_stack()
    {
        LogEntry heard = default;
        Log.Written += entry => heard = entry;
        try
        {
            // It has to be thrown, because an exception that was only created has no stack.
            throw new InvalidOperationException("broken");
        }
        catch (InvalidOperationException exception)
        {
            Log.Exception(exception);
        }

        Log.Pump();

        Assert.Equal("InvalidOperationException: broken", heard.Message);
        Assert.Contains(nameof(An_exception_carries_its_own_stack), heard.Stack);
    }

    [Fact]
    public void The_file_of_the_run_before_stays()
    {
        string path = Path.Combine(AppPaths.Data, "game.log");
        Log.WriteTo(path);
        Log.Info("first run");
        // Naming the same path again counts as a new run: the present file moves to .previous and
        // a new one begins.
        Log.WriteTo(path);
        Log.Info("second run");
        Log.Reset();

        Assert.Contains("[Info] second run", File.ReadAllText(path));
        Assert.Contains("[Info] first run", File.ReadAllText(path + ".previous"));
    }

    [Fact]
    public void A_file_that_has_to_keep_its_name_goes_on()
    {
        // Where somebody follows the log, Windows refuses as it does here.
        string path = Path.Combine(AppPaths.Data, "game.log");
        // A folder with the name of the copy makes the move fail, so the second run is added to
        // the file of the first.
        Directory.CreateDirectory(path + ".previous");
        Log.WriteTo(path);
        Log.Info("first run");
        Log.WriteTo(path);
        Log.Info("second run");
        Log.Reset();

        Assert.Collection(File.ReadLines(path), line => Assert.EndsWith("first run", line), line => Assert.EndsWith("second run", line));
    }

    [Fact]
    public void A_file_that_could_not_be_written_goes_on_when_it_can()
    {
        string path = Path.Combine(AppPaths.Data, "logs", "game.log");
        // A plain file stands where the folder "logs" has to be, so neither the folder nor the log
        // in it can be created.
        File.WriteAllText(Path.GetDirectoryName(path)!, "in the way");
        Log.WriteTo(path);
        Log.Info("lost");

        File.Delete(Path.GetDirectoryName(path)!);
        // No second WriteTo is needed: this entry tries the path again and now succeeds.
        Log.Info("kept");
        Log.Reset();

        Assert.EndsWith("[Info] kept", File.ReadAllText(path).TrimEnd());
    }
}
