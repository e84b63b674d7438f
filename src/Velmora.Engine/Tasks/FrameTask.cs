using System.Collections;
using Velmora.Engine.Objects;
using Velmora.Engine.Platform;

namespace Velmora.Engine.Tasks;

/// <summary>
/// A sequence over frames, written as an enumerator. It may yield nothing (the next frame), a <see cref="Wait"/>,
/// another task, a nested enumerator or an <see cref="IAsyncOperation"/>; any other value counts as one frame.
/// </summary>
public sealed class FrameTask
{
    private readonly Stack<IEnumerator> steps = [];
    private readonly List<FrameTask> waiters = [];
    private bool isStepping;
    private long waitingSince;
    private double due;
    private bool isDueInRealTime;
    private IAsyncOperation? operation;

    internal FrameTask(Component owner, IEnumerator first)
    {
        Owner = owner;
        steps.Push(first);
    }

    public bool IsRunning { get; private set; } = true;

    /// <summary>What the task yielded last, apart from waits; none after an empty step.</summary>
    public object? LastValue { get; private set; }

    internal Component Owner { get; }

    /// <summary>What the task waits for.</summary>
    internal TaskWait Waiting { get; private set; }

    /// <summary>Ends the task where it is. Whoever waits for it goes on.</summary>
    public void Stop() => End();

    /// <summary>True when the wait is over in this frame.</summary>
    internal bool IsDue => Clock.FrameCount > waitingSince && Waiting switch
    {
        TaskWait.Frame => true,
        TaskWait.Time => due <= (isDueInRealTime ? Clock.RealTime : Clock.Time),
        TaskWait.Operation => operation!.IsDone,
        _ => false,
    };

    /// <summary>True when the task waits for an operation that has ended, if only in this frame.</summary>
    internal bool IsDueAtOnce => IsRunning && Waiting is TaskWait.Operation && operation!.IsDone;

    /// <summary>Runs until the task has to wait or ends.</summary>
    internal void Step()
    {
        isStepping = true;
        try
        {
            while (IsRunning && Advance())
            {
            }
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            steps.TryPop(out _);
            End();
        }
        finally
        {
            isStepping = false;
        }

        if (!IsRunning)
            LeaveSteps();
    }

    /// <summary>One step of the innermost sequence; false when the task has to wait.</summary>
    private bool Advance()
    {
        IEnumerator current = steps.Peek();
        if (current.MoveNext())
            return IsRunning && !MustWait(current.Current);

        if (!IsRunning)
            return false;

        steps.Pop();
        (current as IDisposable)?.Dispose();
        if (steps.Count == 0)
            End();

        return IsRunning;
    }

    private bool MustWait(object? yielded)
    {
        waitingSince = Clock.FrameCount;
        switch (yielded)
        {
            case IEnumerator nested:
                steps.Push(nested);
                return false;

            case FrameTask task:
                if (!task.IsRunning)
                    return false;
                task.waiters.Add(this);
                Waiting = TaskWait.Task;
                return true;

            case IAsyncOperation started:
                operation = started;
                Waiting = TaskWait.Operation;
                return !started.IsDone;

            case Wait.TimeWait time:
                isDueInRealTime = time.IsReal;
                due = (time.IsReal ? Clock.RealTime : Clock.Time) + time.Seconds;
                Waiting = TaskWait.Time;
                return true;

            case Wait.EndOfFrameWait:
                Waiting = TaskWait.EndOfFrame;
                return true;

            default:
                LastValue = yielded;
                Waiting = TaskWait.Frame;
                return true;
        }
    }

    private void End()
    {
        if (!IsRunning)
            return;

        IsRunning = false;
        if (!isStepping)
            LeaveSteps();

        FrameTasks.Resume(waiters);
    }

    /// <summary>Lets the unfinished sequences run their "finally" blocks, innermost first.</summary>
    private void LeaveSteps()
    {
        while (steps.TryPop(out IEnumerator? step))
            Safely.Call(step, static step => (step as IDisposable)?.Dispose());
    }
}

/// <summary>What a task can wait for.</summary>
internal enum TaskWait
{
    Frame,
    Time,
    Operation,
    Task,
    EndOfFrame,
}
