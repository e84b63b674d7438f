using Velmora.Multiplayer.Rooms;
using Velmora.Multiplayer.Rooms.Service;
using Velmora.Wire;

namespace Velmora.Debug.Rooms;

/// <summary>A player of a test room.</summary>
public sealed class TestPlayer
{
    private const byte ChoiceEvent = 1;

    private readonly IntervalTimer sendTimer = new(100);
    private bool isChoiceSent = true;

    public TestPlayer(ServicePlayer player)
    {
        ActorNumber = player.ActorNumber;
        NickName = player.NickName;
        Log.Info($"CreatePlayer: {player.ActorNumber}, {player.NickName}, {player.UserId}");
        foreach ((string key, WireValue value) in player.Properties)
            PlayerProperties.SetConfirmedValue(key, value);
    }

    public int ActorNumber { get; }

    public string NickName { get; }

    public TestPlayerCustomProperties PlayerProperties { get; } = new();

    /// <summary>What the player has chosen at the point where the counter waits; 0 for nothing yet.</summary>
    public int ChoiceIndex { get; private set; }

    public void SetChoiceIndex(int index)
    {
        ChoiceIndex = index;
        isChoiceSent = false;
    }

    /// <summary>Sends what has changed. Only the own player does.</summary>
    public void Tick(RoomClient client)
    {
        if (!sendTimer.IsElapsed)
            return;

        if (PlayerProperties.HasChanges && client.SetPlayerCustomProperties(PlayerProperties.ChangedCustomProperties))
            PlayerProperties.MarkSent();

        if (!isChoiceSent)
            isChoiceSent = client.SendEvent(ChoiceEvent, new Dictionary<byte, WireValue> { [1] = ChoiceIndex });

        sendTimer.Restart();
    }

    public void OnDidChangePlayerCustomProperties(IReadOnlyDictionary<string, WireValue> properties)
    {
        foreach ((string key, WireValue value) in properties)
        {
            Log.Info($"OnDidChangePlayerCustomProperties: {key} => {value}");
            PlayerProperties.SetConfirmedValue(key, value);
        }
    }

    public void OnDidReceiveEvent(byte code, IReadOnlyDictionary<byte, WireValue> content)
    {
        if (code == ChoiceEvent && content.GetValueOrDefault((byte)1)?.TryRead(out int index) == true)
            SetChoiceIndex(index);
    }

    public string ToDebugString() =>
        $"\t{ActorNumber}: {NickName}\n\t\t[Player Properties]\n{PlayerProperties.ToDebugString()}\t\t[Player Info]\n\t\t\tChoiceIndex: {ChoiceIndex}\n";
}
