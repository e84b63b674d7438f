namespace Velmora.Core.Constants;

/// <summary>Kinds of events in the log that the server keeps.</summary>
public static class ServerLogEventNames
{
    public const string TitleCreateUserId = "title_create_user_id";
    public const string TitleLogin = "title_login";
    public const string AvatarSelect = "avatar_select";
    public const string EnqueteBeginning = "enquete_beginning";
    public const string EnqueteEnding = "enquete_ending";
    public const string MatchingChatApp = "matching_chat_app";
    public const string MatchingCreateRoom = "matching_create_room";
    public const string MatchingRoomSearch = "matching_room_search";
    public const string MatchingFinish = "matching_finish";
    public const string MatchingBreak = "matching_break";
    public const string StoryChapterStart = "story_chapter_start";
    public const string StoryChapterEnd = "story_chapter_end";
    public const string StoryGameOver = "story_game_over";
    public const string StoryEvaluate = "story_evaluate";
    public const string StoryChapterRestart = "story_chapter_restart";
    public const string ChoiceResult = "choice_result";
    public const string MajorityChoiceResult = "majority_choice_result";
    public const string CodeResult = "code_result";
    public const string QteResult = "qte_result";
    public const string QteMashResult = "qte_mash_result";
    public const string MenuSelect = "menu_select";
    public const string MenuRubyPresent = "menu_ruby_present";
    public const string MenuTicketPresent = "menu_ticket_present";
    public const string TicketPurchase = "ticket_purchase";
    public const string TicketUse = "ticket_use";
    public const string RubyPurchase = "ruby_purchase";
    public const string RubyUse = "ruby_use";
    public const string ScenarioChoice = "scenario_choice";
    public const string ScenarioUnlockEnding = "scenario_unlock_ending";
    public const string ScenarioMoveToSs = "scenario_move_to_ss";
    public const string ScenarioMoveToGs = "scenario_move_to_gs";
}
