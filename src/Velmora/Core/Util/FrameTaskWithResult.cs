using System.Collections;
using Velmora.Engine.Tasks;

namespace Velmora.Core.Util;

/// <summary>
/// Runs a task that can fail: it says so by yielding a value as its last step. Another task waits for
/// <see cref="Task"/> and then asks <see cref="IsSuccess"/>.
/// </summary>
public sealed class FrameTaskWithResult
{
    private bool hasEnded;

    public FrameTaskWithResult(Component owner, IEnumerator target) => Task = owner.StartTask(Run(target));

    public FrameTask Task { get; }

    /// <summary>True once the task came to its end with nothing to report; one that was stopped or broke off has failed.</summary>
    public bool IsSuccess => hasEnded && Task.LastValue is null;

    private IEnumerator Run(IEnumerator target)
    {
        yield return target;
        hasEnded = true;
    }
}
