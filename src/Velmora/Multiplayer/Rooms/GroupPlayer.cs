using Velmora.Data.Stories;
using Velmora.Multiplayer.Rooms.Service;
using Velmora.Multiplayer.Rooms.Values;
using Velmora.Wire;

namespace Velmora.Multiplayer.Rooms;

/// <summary>
/// One player of a room, as both games know them. The own game sets the values and sends them; the partner's copy shows what arrived.
/// </summary>
public sealed class GroupPlayer
{
    private readonly IntervalTimer sendTimer = new(100);

    /// <summary>The events that the log has told of: whoever sends nonsense may send a lot.</summary>
    private readonly HashSet<byte> faultyEvents = [];

    /// <summary>Everything that a player says, in the order in which it goes out.</summary>
    private readonly PlayerValue[] values;

    public GroupPlayer()
    {
        State = OfEnum(RoomEventCode.State, GroupPlayerState.Setup);
        SyncCommandState = OfEnum(RoomEventCode.SyncCommandState, Values.SyncCommandState.None);
        ChoiceCommandId = OfNumber(RoomEventCode.ChoiceCommandId);
        ChoiceStartCommandId = OfNumber(RoomEventCode.ChoiceStartCommandId);
        ChoiceJudgeResult = OfEnum(RoomEventCode.ChoiceJudgeResult, Values.ChoiceJudgeResult.None);
        GameEndState = OfEnum(RoomEventCode.GameEndState, Values.GameEndState.None);
        MatchingSceneState = OfEnum(RoomEventCode.MatcingSceneState, Values.MatchingSceneState.None);
        QTEState = OfEnum(RoomEventCode.QTEState, Values.QTEState.None);
        QTEResult = OfEnum(RoomEventCode.QTEResult, Values.QTEResult.None);
        QTETapData = new(
            RoomEventCode.QTETapData,
            default,
            taps => EventContent.Of(taps.TapCount, (int)taps.State, (int)taps.Result),
            content => new(content.Get<int>(1), content.GetEnum<QTEBarrageState>(2), content.GetEnum<QTEResult>(3)));
        PresentAsset = new(
            RoomEventCode.PresentAsset,
            null,
            present => EventContent.Of(present!.AssetGroupId, present.Count),
            content => new(content.GetByte(1), content.GetByte(2)))
        {
            IsToldOnce = true,
        };
        ChapterEndBonus = new(
            RoomEventCode.ChapterEndBonus,
            null,
            bonus => EventContent.Of(bonus!.ClearGroupId, bonus.ClearCount, bonus.VideoGroupId, bonus.VideoCount, bonus.EndingId),
            content => new(content.GetByte(1), content.GetByte(2), content.GetByte(3), content.GetByte(4), content.Get<int>(5)));
        AppVersion = new(
            RoomEventCode.AppVersion,
            null,
            version => EventContent.Of(version!.Name, version.OsType),
            content => new(content.Get<string>(1), content.Get<string>(2)));
        HasAllChapters = OfAnswer(RoomEventCode.ChapterPurchesData);
        HasBoughtChapter = OfAnswer(RoomEventCode.ChapterPurchesEndData);
        CommonStep = new(
            RoomEventCode.CommonStep,
            default,
            step => EventContent.Of(step.Number, step.Phase, step.Content),
            content => new(content.Get<int>(1), content.Get<int>(2), content.Get<int>(3)));

        // A partner who sees the next step must know the flags that led to it.
        values =
        [
            Flags, State, SyncCommandState, ChoiceCommandId, ChoiceStartCommandId, ChoiceJudgeResult, GameEndState, MatchingSceneState,
            PresentAsset, ChapterEndBonus, AppVersion, QTEState, QTEResult, QTETapData, HasAllChapters, HasBoughtChapter, CommonStep,
        ];
    }

    public int ActorNumber { get; private set; }

    public string UserId { get; private set; } = "";

    /// <summary>The player's matching identifier; it tells who somebody is.</summary>
    public string NickName { get; private set; } = "";

    public PlayerRoomState RoomState { get; set; }

    public PlayerCustomProperties PlayerProperties { get; } = new();

    public SharedFlags Flags { get; } = new();

    public ScenarioFlags EndFlags => Flags.End;

    public ScenarioFlags ChapterFlags => Flags.Chapter;

    public PlayerValue<GroupPlayerState> State { get; }

    public PlayerValue<SyncCommandState> SyncCommandState { get; }

    public PlayerValue<int> ChoiceCommandId { get; }

    public PlayerValue<int> ChoiceStartCommandId { get; }

    public PlayerValue<ChoiceJudgeResult> ChoiceJudgeResult { get; }

    public PlayerValue<GameEndState> GameEndState { get; }

    public PlayerValue<MatchingSceneState> MatchingSceneState { get; }

    public PlayerValue<PresentAsset?> PresentAsset { get; }

    /// <summary>What the partner gets for the chapter's end.</summary>
    public PlayerValue<ChapterEndBonus?> ChapterEndBonus { get; }

    public PlayerValue<AppVersion?> AppVersion { get; }

    public PlayerValue<QTEState> QTEState { get; }

    public PlayerValue<QTEResult> QTEResult { get; }

    public PlayerValue<QTETapData> QTETapData { get; }

    /// <summary>Whether the player may read all chapters; nothing until the player has said so.</summary>
    public PlayerValue<bool?> HasAllChapters { get; }

    /// <summary>Whether the player's purchase of a chapter succeeded; nothing until it has ended.</summary>
    public PlayerValue<bool?> HasBoughtChapter { get; }

    /// <summary>Where the player stands in what the two do together.</summary>
    public PlayerValue<CommonStep> CommonStep { get; }

    public bool IsQTEResultDecided => QTEResult.Value is Values.QTEResult.Success or Values.QTEResult.Failed;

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
        if (!sendTimer.IsElapsed)
            return;

        if (PlayerProperties.HasChanges && client.SetPlayerCustomProperties(PlayerProperties.ChangedCustomProperties))
            PlayerProperties.MarkSent();

        foreach (PlayerValue value in values)
            if (!value.IsSent && client.SendEvent((byte)value.Code, value.Write().Values))
                value.MarkSent();

        sendTimer.Restart();
    }

    private static PlayerValue<T> OfEnum<T>(RoomEventCode code, T initial)
        where T : struct, Enum =>
        new(code, initial, value => EventContent.Of(Convert.ToInt32(value, null)), content => content.GetEnum<T>(1));

    private static PlayerValue<int> OfNumber(RoomEventCode code) =>
        new(code, 0, value => EventContent.Of(value), content => content.Get<int>(1));

    private static PlayerValue<bool?> OfAnswer(RoomEventCode code) =>
        new(code, null, value => EventContent.Of(value == true ? 1 : 0), content => content.Get<int>(1) == 1);
}
