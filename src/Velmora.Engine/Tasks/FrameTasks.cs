using System.Collections;
using Velmora.Engine.Objects;

namespace Velmora.Engine.Tasks;

/// <summary>Continues the running tasks once a frame, in the order in which they were started.</summary>
internal static class FrameTasks
{
    private static readonly Queue<FrameTask> Ready = [];

    // Tasks started during a round wait in the other list for the next one.
    private static List<FrameTask> tasks = [];
    private static List<FrameTask> round = [];
    private static bool isResuming;

    public static FrameTask Start(Component owner, IEnumerator steps)
    {
        var task = new FrameTask(owner, steps);
        if (!CanRun(owner))
        {
            task.Stop();
            return task;
        }

        tasks.Add(task);
        owner.HasTasks = true;
        task.Step();
        return task;
    }

    public static void StopAll(Component owner)
    {
        if (!owner.HasTasks)
            return;

        owner.HasTasks = false;
        foreach (FrameTask task in round.Concat(tasks).Where(task => task.Owner == owner).ToArray())
            task.Stop();
    }

    public static void RunDue()
    {
        Run(static task => task.IsDue);

        // What came to its end meanwhile need not hold up anybody for another frame.
        while (tasks.Exists(static task => task.IsDueAtOnce))
            Run(static task => task.IsDueAtOnce);
    }

    public static void RunEndOfFrame() => Run(static task => task.Waiting == TaskWait.EndOfFrame);

    /// <summary>
    /// Continues tasks whose wait for another one is over. Long chains of waiters are worked off here one after
    /// the other instead of calling each other.
    /// </summary>
    public static void Resume(List<FrameTask> waiters)
    {
        foreach (FrameTask waiter in waiters)
            Ready.Enqueue(waiter);

        if (isResuming)
            return;

        isResuming = true;
        while (Ready.TryDequeue(out FrameTask? waiter))
        {
            // Tasks that end together, with their object or component, do not go on because another one ended first.
            if (!waiter.Owner.HasTasks || !CanRun(waiter.Owner))
                waiter.Stop();
            else if (waiter.IsRunning)
                waiter.Step();
        }

        isResuming = false;
    }

    public static void Reset()
    {
        Ready.Clear();
        tasks.Clear();
        round.Clear();
        isResuming = false;
    }

    private static bool CanRun(Component owner) => !owner.IsDestroyed && owner.SceneObject.IsActiveInTree;

    private static void Run(Func<FrameTask, bool> isDue)
    {
        (round, tasks) = (tasks, round);
        foreach (FrameTask task in round)
        {
            if (task.IsRunning && isDue(task))
                task.Step();
        }

        round.RemoveAll(static task => !task.IsRunning);
        round.AddRange(tasks);
        tasks.Clear();
        (round, tasks) = (tasks, round);
    }
}
