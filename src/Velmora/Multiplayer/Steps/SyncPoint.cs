using System.Collections;

namespace Velmora.Multiplayer.Steps;

/// <summary>Two players stand at the same place of the script before either goes on.</summary>
public static class SyncPoint
{
    /// <param name="steps">Those of this player.</param>
    /// <param name="save">What both do once they have met; none before a choice that is repeated.</param>
    public static IEnumerator Meet(CommonSteps steps, Func<IEnumerator>? save = null)
    {
        CommonStep step = steps.Next();
        yield return step.Meet(StepPhase.Syncing);
        if (save is not null)
            yield return save();

        yield return step.Meet(StepPhase.Synced);
    }
}
