using Velmora.Multiplayer.Rooms.Service;
using Velmora.Multiplayer.Rooms.Values;
using Velmora.Multiplayer.Steps;
using Velmora.Wire;

namespace Velmora.Multiplayer.Rooms;

/// <summary>
/// One player of a room, as both games know them. The own game sets the values and sends them; the partner's copy shows what arrived.
/// </summary>
public sealed class GroupPlayer
{
    private readonly IntervalTimer sendTimer = new(100);
    private bool isUrgent;

    /// <summary>The events that the log has told of: whoever sends nonsense may send a lot.</summary>
    private readonly HashSet<byte> faultyEvents = [];

    /// <summary>Everything that a player says, in the order in which it goes out.</summary>
    private readonly PlayerValue[] values;

    public GroupPlayer()
    {
        MatchingSceneState = OfEnum(RoomEventCode.MatcingSceneState, Values.MatchingSceneState.None);
        PresentAsset = new(
            RoomEventCode.PresentAsset,
            null,
            present => EventContent.Of(present!.AssetGroupId, present.Count),
            content => new(content.GetNumber(1, byte.MaxValue), content.GetNumber(2, byte.MaxValue)))
        {
            IsToldOnce = true,
        };
        AppVersion = new(
            RoomEventCode.AppVersion,
            null,
            version => EventContent.Of(version!.Name, version.OsType),
            content => new(content.Get<string>(1), content.Get<string>(2)));
        Step = new(RoomEventCode.Step, StepValue.None, WriteStep, ReadStep);
        Ask = new(
            RoomEventCode.Ask,
            AskValue.None,
            ask => EventContent.Of(ask.Attempt, ask.Wish, ask.IsOpen, ask.Accepted, ask.AcceptedIn),
            content => new()
            {
                Attempt = content.Get<int>(1),
                Wish = content.Get<int>(2),
                IsOpen = content.Get<bool>(3),
                Accepted = content.Get<int>(4),
                AcceptedIn = content.Get<int>(5),
            });

        values = [MatchingSceneState, PresentAsset, AppVersion, Step, Ask];
    }

    public int ActorNumber { get; private set; }

    public string UserId { get; private set; } = "";

    /// <summary>The player's matching identifier; it tells who somebody is.</summary>
    public string NickName { get; private set; } = "";

    public PlayerRoomState RoomState { get; set; }

    public PlayerCustomProperties PlayerProperties { get; } = new();

    public PlayerValue<MatchingSceneState> MatchingSceneState { get; }

    /// <summary>The player has gone where the server says that the pair is.</summary>
    public bool IsOnWay => MatchingSceneState.Value is Values.MatchingSceneState.GotoAvatar
        or Values.MatchingSceneState.GotoTitle or Values.MatchingSceneState.GotoRestartEpisode;

    public PlayerValue<PresentAsset?> PresentAsset { get; }

    public PlayerValue<AppVersion?> AppVersion { get; }

    /// <summary>Where the player is in what the two do together.</summary>
    public PlayerValue<StepValue> Step { get; }

    /// <summary>What the player wants to do together outside the script.</summary>
    public PlayerValue<AskValue> Ask { get; }

    /// <summary>Shows how far the player is. The partner waits for that, so it goes out in the next frame; taps and dials can wait.</summary>
    public void ShowStep(StepValue value)
    {
        if ((value.Number, value.Phase) != (Step.Value.Number, Step.Value.Phase))
            isUrgent = true;

        Step.Set(value);
    }

    public void OnDidCreatePlayer(ServicePlayer player)
    {
        ActorNumber = player.ActorNumber;
        UserId = player.UserId;
        NickName = player.NickName;
        RoomState = PlayerRoomState.Active;
        OnDidChangePlayerCustomProperties(player.Properties);
    }

    public void OnDidRemovePlayer() => RoomState = PlayerRoomState.Inactive;

    public void OnDidChangePlayerCustomProperties(IReadOnlyDictionary<string, WireValue> properties)
    {
        foreach ((string key, WireValue value) in properties)
            PlayerProperties.SetConfirmedValue(key, value);
    }

    /// <summary>Takes over what the player said. False for an event that makes no sense; it changes nothing.</summary>
    public bool OnDidReceiveEvent(byte code, IReadOnlyDictionary<byte, WireValue> content)
    {
        try
        {
            PlayerValue value = values.FirstOrDefault(value => (byte)value.Code == code) ?? throw new FormatException("Nobody knows it.");
            value.Read(new EventContent(content));
            return true;
        }
        catch (FormatException error)
        {
            if (faultyEvents.Add(code))
                Log.Warning($"An event {code} of a partner is dropped, as all such ones will be. {error.Message}");

            return false;
        }
    }

    /// <summary>Has everything sent again: whoever was cut off has missed what was on its way.</summary>
    public void MarkAllUnsent()
    {
        PlayerProperties.Repeat();
        foreach (PlayerValue value in values)
            value.Repeat();
    }

    /// <summary>Sends what has changed, ten times a second at most. Only the own game does.</summary>
    public void Tick(RoomClient client)
    {
        if (!sendTimer.IsElapsed && !isUrgent)
            return;

        if (PlayerProperties.HasChanges && client.SetPlayerCustomProperties(PlayerProperties.ChangedCustomProperties))
            PlayerProperties.MarkSent();

        foreach (PlayerValue value in values)
            if (!value.IsSent && client.SendEvent((byte)value.Code, value.Write().Values))
                value.MarkSent();

        sendTimer.Restart();
        if (isUrgent)
            client.SendAtOnce();

        isUrgent = false;
    }

    private static EventContent WriteStep(StepValue step) => EventContent.Of(
        step.Number, (int)step.Phase, step.Answer, step.Detail, step.Text, step.ChapterFlags, step.EndFlags);

    private static StepValue ReadStep(EventContent content) => new()
    {
        Number = content.GetNumber(1, StepValue.HighestNumber),
        Phase = content.GetEnum<StepPhase>(2),
        Answer = content.Get<int>(3),
        Detail = content.Get<int>(4),
        Text = content.Get<string>(5),
        ChapterFlags = content.Get<string>(6),
        EndFlags = content.Get<string>(7),
    };

    private static PlayerValue<T> OfEnum<T>(RoomEventCode code, T initial)
        where T : struct, Enum =>
        new(code, initial, value => EventContent.Of(Convert.ToInt32(value, null)), content => content.GetEnum<T>(1));
}
