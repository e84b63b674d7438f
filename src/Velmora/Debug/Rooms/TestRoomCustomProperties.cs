using System.Globalization;
using Velmora.Multiplayer.Rooms;
using Velmora.Wire;

namespace Velmora.Debug.Rooms;

/// <summary>How fast the counter of a test room runs, and whether it does.</summary>
public sealed class TestRoomCustomProperties : CustomPropertiesBase
{
    public TestRoomCustomProperties()
    {
        ScenarioSpeed = new(this, "sp", nameof(ScenarioSpeed), 2, [0.5f, 0.75f, 1f, 1.25f, 1.5f, 2f]);
        ScenarioStatus = new(this, "st", nameof(ScenarioStatus), 0, [TestScenarioStatus.Playing, TestScenarioStatus.Pause]);
    }

    public OptionCustomProperty<float> ScenarioSpeed { get; }

    public OptionCustomProperty<TestScenarioStatus> ScenarioStatus { get; }

    public IReadOnlyDictionary<string, WireValue> GetDefaultProperties() => new Dictionary<string, WireValue>
    {
        [ScenarioSpeed.Key] = ScenarioSpeed.DefaultIndex,
        [ScenarioStatus.Key] = ScenarioStatus.DefaultIndex,
    };

    public string ToDebugString() => Describe(
        "\t",
        string.Create(CultureInfo.InvariantCulture, $"{ScenarioSpeed.FriendlyKey} => {ScenarioSpeed.GetValue() * 100}%"),
        $"{ScenarioStatus.FriendlyKey} => {ScenarioStatus.GetValue()}");
}
