using System.Text.Json.Nodes;
using Velmora.Core.Util.Files;
using Velmora.Multiplayer;
using static Velmora.Services.ServerLogContext;

namespace Velmora.Services;

/// <summary>
/// The records of the server's event log, as JSON. Most begin with the same fields about the player's place; some fill them only
/// while two players share a room. A text that nobody has written is empty.
/// </summary>
internal static class ServerLogRecord
{
    /// <summary>Which of the common fields a record fills.</summary>
    private enum Place
    {
        Nowhere,
        InRooms,
        Always,
    }

    private static bool IsInRoom => GroupScenarioManager.FindInstance() is { IsJoinedRoom: true };

    /// <summary>What most records are: the place alone.</summary>
    public static string Story() => Write(Common(Place.Always));

    public static string TicketUse() => Story();

    public static string MenuPresent() => Write(Common(Place.InRooms));

    /// <summary>For events outside a story.</summary>
    public static string Nothing() => Write(Common(Place.Nowhere));

    public static string StoryEnd() => Write(Common(Place.Always), ("is_finish", 0));

    public static string TicketPurchase() => Write(Common(Place.Always), ("is_situation", (int)IsSituation));

    public static string RubyUse() => Write(Common(Place.Always), ("is_situation", (int)UseSituation));

    public static string StoryEvaluate(int evaluation) => Write(Common(Place.Always), ("evaluation", evaluation));

    public static string MenuSelect(int kind) => Write(Common(Place.Always), ("is_select", kind));

    public static string StoryGameOver() => Write(
        [],
        ("is_game_over", GameOverReasonCode ?? ""),
        ("is_recover", (int)RecoverAction),
        ("ticket_use", GameOverTicketUse),
        ("ruby_use", GameOverRubyUse),
        ("is_partner_failed", (SelfBranchFailed, PartnerBranchFailed) switch
        {
            (true, true) => "2",
            (false, true) => "1",
            (true, false) => "0",
            _ => "",
        }));

    public static string ChoiceResult() => Write(
        Common(Place.Always),
        ("time_limit", ChoiceTimeLimit),
        ("remain_time", RemainTime),
        ("is_select", IsInRoom ? IsSelect ?? "" : "1"),
        ("select_id", SelectId ?? ""),
        ("is_premium", IsPremium ?? ""),
        ("player_ticket_use", PlayerTicketUse),
        ("player_ruby_use", PlayerRubyUse));

    public static string MajorityChoiceResult() => Write(
        Common(Place.InRooms),
        ("is_premium", IsPremium ?? ""),
        ("select_id", SelectId ?? ""),
        ("target_time", TargetTime),
        ("remain_time", RemainTime),
        ("remain_life", RemainLife),
        ("is_time_limit", IsTimeLimit),
        ("is_flag_appeance", IsFlagAppearance),
        ("is_number_limit", IsNumberLimit));

    public static string CodeResult() => Write(
        Common(Place.Always),
        ("is_cleared", IsCleared ?? ""),
        ("player_answer", PlayerAnswer ?? ""),
        ("member_player_answer", IsInRoom ? MemberPlayerAnswer ?? "" : ""),
        ("miss_num", MissNum),
        ("remain_time", RemainTime),
        ("is_hint1", IsHint1),
        ("is_hint2", IsHint2),
        ("is_hint3", IsHint3),
        ("ticket_use", 0),
        ("ruby_use", CodeRubyUse),
        ("answer", new JsonArray([.. Answers.Select(answer => (JsonNode)answer)])));

    public static string QTEResult() => Write(
        Common(Place.Always),
        ("is_cleared", QTEIsCleared ?? ""),
        ("member_is_cleared", IsInRoom ? QTEMemberIsCleared ?? "" : ""),
        ("remain_time", QTERemainTime ?? ""));

    public static string QTEMashResult() => Write(
        Common(Place.Always, tellsAuto: false),
        ("is_cleared", QTEIsCleared ?? ""),
        ("tap_num", TapNum),
        ("member_tap_num", MemberTapNum),
        ("total_tap_num", TotalTapNum),
        ("required_tap_num", RequiredTapNum),
        ("limit_time", QTELimitTime ?? ""),
        ("remain_time", QTERemainTime ?? ""));

    public static string MatchingFinish() => !IsInRoom ? "" : Write(
        Common(Place.Always, avatar: Place.Nowhere, tellsAuto: false), ("chat_use", ChatUse));

    /// <summary>Also of one whose line to the room is lost.</summary>
    public static string MatchingBreak(int reason) => Write(
        Common(GroupScenarioManager.FindInstance() is null ? Place.Nowhere : Place.Always, avatar: Place.Always, tellsAuto: false),
        ("chat_use", ChatUse),
        ("reason_id", reason));

    public static string MatchingChatApp(int chatTool) => Write([], ("chat_tool_id", chatTool));

    public static string MatchingCreateRoom() => IsInRoom ? MatchingRoomSearch(RoomId) : "";

    public static string MatchingRoomSearch(string roomId) => Write([], ("room_id", roomId));

    public static string ScenarioChoice(string packageName) => Write(
        Common(Place.Nowhere), ("scenario_type", GameManager.Instance.IsSolo ? 1 : 2), ("package_name", packageName));

    /// <summary>None while the player is in no room.</summary>
    public static string? AvatarSelect(ServerLogAvatarInfo avatar) =>
        IsInRoom ? Write([], ("room_id", RoomId), ("avatar_info", Describe(avatar))) : null;

    /// <param name="place">Where the record tells anything of the player.</param>
    /// <param name="avatar">Where it also tells of the player's figure.</param>
    /// <param name="tellsAuto">Whether it also tells that the story goes on by itself.</param>
    private static IEnumerable<(string, JsonNode)> Common(Place place, Place avatar = Place.InRooms, bool tellsAuto = true)
    {
        bool hasPlace = IsAt(place);
        return
        [
            ("room_id", hasPlace && IsInRoom ? RoomId : ""),
            ("avatar_info", Describe(hasPlace && IsAt(avatar) ? AvatarInfo : new())),
            ("scenario_id", ""),
            ("chapter_id", hasPlace ? ChapterId ?? "" : ""),
            ("page_id", hasPlace ? PageId ?? "" : ""),
            ("is_auto", hasPlace && tellsAuto ? IsAuto : 0),
        ];
    }

    private static bool IsAt(Place place) => place is Place.Always || (place is Place.InRooms && IsInRoom);

    private static JsonObject Describe(ServerLogAvatarInfo avatar) => new()
    {
        ["character"] = avatar.Character ?? "",
        ["look"] = avatar.Look ?? "",
        ["name"] = avatar.Name ?? "",
    };

    private static string Write(IEnumerable<(string Key, JsonNode Value)> common, params IEnumerable<(string Key, JsonNode Value)> others) =>
        JsonHelper.ToJson(new JsonObject(common.Concat(others).Select(field => KeyValuePair.Create(field.Key, (JsonNode?)field.Value))));
}
