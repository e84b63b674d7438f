using Velmora.Data.User;
using Velmora.Scenario.Commands;

namespace Velmora.Scenario.Running;

/// <summary>
/// Keeps in the save how far the player has come in what is open. Who leaves and comes back has no more lives and no more time
/// than before. Two players come back to a place where both stood, and begin anew what was open.
/// </summary>
internal static class EventMemory
{
    private static Dictionary<int, EventProgress>? Events => PartnerLink.IsPair ? null : GameManager.Instance.LoadedSaveData?.OpenEvents;

    /// <summary>What is known of a choice, lock or challenge; it is remembered from now on.</summary>
    public static EventProgress Recall(ScenarioCommand end)
    {
        if (Events?.GetValueOrDefault(end.Id) is { } kept)
            return kept;

        var progress = new EventProgress();
        Events?[end.Id] = progress;
        return progress;
    }

    public static void Forget(ScenarioCommand end) => Events?.Remove(end.Id);

    /// <summary>What was open inside a block begins anew with it.</summary>
    public static void ForgetInside(ScenarioCommand start, ScenarioCommand end)
    {
        foreach (int id in Events?.Keys.Where(id => id > start.Id && id < end.Id).ToList() ?? [])
            Events?.Remove(id);
    }
}
