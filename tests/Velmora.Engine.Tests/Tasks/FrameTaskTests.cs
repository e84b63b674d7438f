/*
 * Checks in which frame a task takes its next step, when whoever waits for it goes on, and what
 * ends it. Each test starts iterators on a Host component, lets frames pass with Step or Steps,
 * and compares the shared list steps with what it expects. The iterators write to that list as
 * they run, so its order is the order in which the tasks ran.
 */
using System.Collections;
using Velmora.Engine.Tasks;

namespace Velmora.Engine.Tests.Tasks;

public sealed class FrameTaskTests : EngineTest
{
    private readonly List<string> steps = [];
    private readonly Host host;

    public FrameTaskTests() => host = Make<Host>();

    [Fact]
    public void The_first_step_runs_inside_the_start_call_and_the_next_one_a_frame_later()
    {
        // The action clears itself first, otherwise the second Step would start the task again and
        // add entries.
        host.FrameAction = () =>
        {
            host.FrameAction = null;
            host.StartTask(Named("a", [null, null]));
            steps.Add("started");
        };

        Step();
        Assert.Equal(["a0", "started"], steps);
        Step();
        Assert.Equal(["a0", "started", "a1"], steps);
    }

    [Fact]
    public void Whoever_waits_for_a_task_goes_on_in_the_frame_in_which_it_ends_or_is_stopped()
    {
        // StartTask runs each body up to its first yield, so the three "0" entries are there
        // before the first Step.
        FrameTask inner = host.StartTask(Named("inner", [null]));
        FrameTask endless = host.StartTask(Named("endless", [Wait.Seconds(100)]));
        // The outer task waits for a running task, then for a bare iterator that is started for
        // it, then for a task that only Stop will end in time.
        host.StartTask(Named("outer", [inner, Named("nested", [null]), endless]));

        Step();
        Assert.Equal(["inner0", "endless0", "outer0", "inner end", "outer1", "nested0"], steps);
        Step();
        // No step follows before the check, so Stop itself wakes the outer task. The stopped body
        // is not resumed and writes no "endless end".
        endless.Stop();
        Assert.Equal(["nested end", "outer2", "outer end"], steps[6..]);
    }

    [Fact]
    public void Whoever_waits_for_an_operation_goes_on_in_the_frame_in_which_a_later_task_ends_it()
    {
        var answer = new Answer();
        host.StartTask(Named("asking", [answer]));
        // This task starts after the one that waits, and its action runs in the coming frame. The
        // waiting task must still go on in that same frame.
        host.StartTask(Run(() => answer.IsDone = true));
        Step();
        Assert.Equal(["asking0", "asking end"], steps);
    }

    /// <summary>
    /// A wait of four frames takes 4 / 0.5 = 8 frames at half speed, while real time ignores the
    /// scale and stays at 4.
    /// </summary>
    [Theory]
    [InlineData(1f, false, 4)]
    [InlineData(0.5f, false, 8)]
    [InlineData(0.5f, true, 4)]
    public void Waits_follow_game_time_or_real_time(float timeScale, bool isReal, int frames)
    {
        Clock.TimeScale = timeScale;
        FrameTask task = host.StartTask(Named("a", [isReal ? Wait.RealSeconds(4 * Frame) : Wait.Seconds(4 * Frame)]));
        // Checking one frame before the end as well catches a wait that is too short, not only one
        // that is too long.
        Steps(frames - 1);
        Assert.True(task.IsRunning);
        Step();
        Assert.False(task.IsRunning);
    }

    [Fact]
    public void Tasks_end_with_their_object_or_component_and_clean_up()
    {
        FrameTask first = host.StartTask(Cleaning());
        host.SceneObject.IsActive = false;
        Assert.False(first.IsRunning);
        Assert.Equal(["cleaned"], steps);
        // On an inactive object the returned task is already over. Its body does not run either,
        // as the last check finds no "never0".
        Assert.False(host.StartTask(Named("never", [null])).IsRunning);

        host.SceneObject.IsActive = true;
        FrameTask second = host.StartTask(Cleaning());
        host.Destroy();
        Assert.False(second.IsRunning);
        Assert.Equal(["cleaned", "cleaned"], steps);
    }

    [Theory]
    [InlineData("stopped")]
    [InlineData("switched off")]
    [InlineData("destroyed")]
    public void Tasks_that_end_together_do_not_wake_each_other(string end)
    {
        FrameTask awaited = host.StartTask(Named("awaited", [null]));
        host.StartTask(Named("beside", [awaited]));
        // This task belongs to another Host, which host.StopAllTasks() does not cover, so it takes
        // part only where the whole object is switched off or destroyed.
        if (end != "stopped")
            Make<Host>("child", host.SceneObject).StartTask(Named("below", [awaited]));

        // Drops the entries written at the start, so that whatever is in the list later comes from
        // a task that was woken.
        steps.Clear();
        if (end == "stopped")
            host.StopAllTasks();
        else if (end == "switched off")
            host.SceneObject.IsActive = false;
        else
            host.SceneObject.Destroy();

        Step();
        Assert.Empty(steps);
    }

    [Fact]
    public void A_task_can_stop_itself_and_an_exception_ends_only_its_own_task()
    {
        FrameTask? self = null;
        // The lambda may use self because Run yields before it acts: by then StartTask has
        // returned and self is set.
        self = host.StartTask(Run(() => self!.Stop()));
        FrameTask broken = host.StartTask(Run(() => throw new InvalidOperationException("on purpose")));
        FrameTask whole = host.StartTask(Named("whole", [null, null]));

        Step();
        Assert.False(self.IsRunning);
        Assert.False(broken.IsRunning);
        Assert.True(whole.IsRunning);
    }

    [Fact]
    public void The_last_value_tells_how_a_task_ended()
    {
        // LastValue is what the final yield gave, so a null after "failed" counts as success.
        FrameTask failed = host.StartTask(Named("a", [null, "failed"]));
        FrameTask succeeded = host.StartTask(Named("b", ["failed", null]));
        Steps(3);
        Assert.Equal("failed", failed.LastValue);
        Assert.Null(succeeded.LastValue);
    }

    [Fact]
    public async Task Async_methods_go_on_in_the_thread_of_the_game()
    {
        int thread = Environment.CurrentManagedThreadId;
        int after = 0;
        Task work = Work();
        StepUntil(() => work.IsCompleted);
        // The work is complete by now, so this does not wait; it rethrows what Work may have
        // thrown.
        await work;
        Assert.Equal(thread, after);

        async Task Work()
        {
            await Task.Run(() => { });
            after = Environment.CurrentManagedThreadId;
        }
    }

    /// <summary>
    /// The first yield moves the action out of the StartTask call into the next frame. The last one
    /// keeps the task alive after the action, so a task found ended was ended by something else.
    /// </summary>
    private static IEnumerator Run(Action action)
    {
        yield return null;
        action();
        yield return null;
    }

    /// <summary>
    /// Named("a", [null, null]) writes "a0" and "a1" before its yields and "a end" once it is
    /// resumed after the last.
    /// </summary>
    private IEnumerator Named(string name, object?[] yields)
    {
        for (int i = 0; i < yields.Length; i++)
        {
            steps.Add(name + i);
            yield return yields[i];
        }

        steps.Add(name + " end");
    }

    /// <summary>
    /// The loop has no end of its own, so "cleaned" appears only when the iterator is disposed
    /// while it rests inside the try block.
    /// </summary>
    private IEnumerator Cleaning()
    {
        try
        {
            while (true)
                yield return null;
        }
        finally
        {
            steps.Add("cleaned");
        }
    }

    private sealed class Answer : IAsyncOperation
    {
        public bool IsDone { get; set; }
    }

    private sealed class Host : Component
    {
        public Action? FrameAction { get; set; }

        protected override void OnFrame() => FrameAction?.Invoke();
    }
}
