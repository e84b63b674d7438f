using Velmora.Multiplayer.Steps;

namespace Velmora.Multiplayer;

/// <summary>Keeps the games of two players in step. It lives as long as the game; who plays alone never needs it.</summary>
public sealed class GroupScenarioPlaybackController : Component
{
    public GroupScenarioPlaybackController() => Steps = new(Pair);

    public RoomPair Pair { get; } = new();

    /// <summary>What the two players do together, one after the other.</summary>
    public CommonSteps Steps { get; }

    protected override void OnWake()
    {
        if (GameManager.FindInstance() is { } game)
            game.GroupScenarioPlaybackController = this;
    }

    protected override void OnFrame() => Pair.Update();
}
