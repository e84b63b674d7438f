/*
 * Checks how FrameTaskWithResult judges a coroutine by the way it ends. Run plays each ending by
 * name, the engine's test base steps the frames, and the outcome is read from IsSuccess once the
 * task no longer runs.
 */
using System.Collections;
using Velmora.Engine.Tests;

namespace Velmora.Tests.Core.Util;

public sealed class FrameTaskWithResultTests : EngineTest
{
    private sealed class Owner : Component;

    public static TheoryData<string, bool> Endings => new()
    {
        { "at once", true },
        { "after frames", true },
        { "with a report", false },
        { "after a report that was overcome", true },
        { "with an exception", false },
    };

    [Theory]
    [MemberData(nameof(Endings))]
    public void A_task_succeeds_by_ending_with_nothing_to_report(string ending, bool isSuccess)
    {
        var task = new FrameTaskWithResult(Make<Owner>(), Run(ending));
        // The longest ending yields three times, so four steps bring each of them to its end.
        Steps(4);

        Assert.False(task.Task.IsRunning);
        Assert.Equal(isSuccess, task.IsSuccess);
    }

    [Fact]
    public void A_task_that_was_stopped_has_failed()
    {
        Owner owner = Make<Owner>();
        var task = new FrameTaskWithResult(owner, Run("after frames"));
        Assert.False(task.IsSuccess);

        // Deactivating the owner's object stops the task early, which must not count as success.
        owner.SceneObject.IsActive = false;
        Assert.False(task.Task.IsRunning);
        Assert.False(task.IsSuccess);
    }

    private static IEnumerator Run(string ending)
    {
        if (ending == "at once")
            yield break;

        yield return null;

        if (ending == "with an exception")
            throw new FormatException();

        // Two endings contain this word. The one that was overcome yields null afterwards, and
        // that last value clears the report.
        if (ending.Contains("report"))
            yield return "failed";

        if (ending != "with a report")
            yield return null;
    }
}
