namespace Velmora.Debug.Rooms;

/// <summary>Whether the counter of a test room runs.</summary>
public enum TestScenarioStatus
{
    Playing = 0,
    Pause = 1,
}
