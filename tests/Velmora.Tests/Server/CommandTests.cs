/*
 * Checks the text of the request batches that ApiManager's operations hand to their transport,
 * with FakeServer in place of the network. A table pairs a named operation with its expected
 * batch; the theory takes the names, runs each operation on a fresh server and compares the first
 * batch recorded. The constructor sets up the managers, account, package and loaded save that the
 * operations read, so expected values come from there as well as from the arguments. Two further
 * tests follow a request past its sending: which saves stay marked after an answer, and what
 * becomes of a purchase without a partner.
 */
using Velmora.Data.Master;
using Velmora.Data.Master.Products;
using Velmora.Data.Stories;
using Velmora.Data.User;
using Velmora.Engine.Tests;
using Velmora.Multiplayer;
using Velmora.Server;
using Velmora.Server.Answers;
using Velmora.Server.Requests;
using Velmora.Services;

namespace Velmora.Tests.Server;

/// <summary>What each operation sends. The server reads only these forms.</summary>
public sealed class CommandTests : EngineTest
{
    /// <summary>
    /// Opening part of the analytics JSON, left without its closing brace so that a case can add
    /// fields first: some cases close it at once, the chapter end adds is_finish before the brace.
    /// The backslashes are real characters, because this JSON travels as a string inside the batch.
    /// Chapter 2 and page 40 are ChapterId and CommandId of Save, so a change there needs the same
    /// change here.
    /// </summary>
    private const string Place = """{\"room_id\":\"\",\"avatar_info\":{\"character\":\"\",\"look\":\"\",\"name\":\"\"},\"scenario_id\":\"\",\"chapter_id\":\"2\",\"page_id\":\"40\",\"is_auto\":1""";

    /// <summary>
    /// The partner list is empty but not null. Batches show it as [] in a list field, and as "" in
    /// the single partner_matching_identifier that 010009 carries after a chapter start.
    /// </summary>
    private static readonly GroupScenarioIdentity Solo = new() { PlayerId = 7, PartnerMatchingIdentifiers = [] };
    /// <summary>
    /// With one partner the same list fields hold [ "ada" ], so Solo and Pair together cover both
    /// shapes.
    /// </summary>
    private static readonly GroupScenarioIdentity Pair = new() { PlayerId = 7, PartnerMatchingIdentifiers = ["ada"] };
    /// <summary>
    /// Supplies plovra_id 3 and the partner "ada" to the two operations on endings, which send the
    /// partner as a single string and take player number 7 as an argument of their own.
    /// </summary>
    private static readonly UserScenarioSaveData Story = new() { PlovraID = 3, PartnerMatchingIdentifier = "ada" };

    /// <summary>
    /// One object shared by the whole class: the constructor installs it as the loaded save, and
    /// several cases also pass it as an argument. Chapter 2, command 40, sync command 12 and serial
    /// 5 differ from one another, so a mix-up among those fields would show in the expected text.
    /// The flag is parsed from 1.0 and must come out as 1.0, not 1. A test that changes this object
    /// would change what later tests send.
    /// </summary>
    private static readonly UserSaveData Save = new("")
    {
        PlovraId = 3,
        EpisodeId = 1,
        StoryId = 1,
        ChapterId = 2,
        CommandId = 40,
        SyncCommandId = 12,
        SaveSlot = 1,
        Serial = 5,
        Point = 1,
        ChapterFlags = ScenarioFlags.Parse("""{"CFLG_a":1.0}"""),
    };

    /// <summary>
    /// Each entry holds a call and the exact text of its first batch; the call runs when the test
    /// does, not when the table is built. Quotes around numbers are part of the expectation: 020002
    /// sends plovra_id as 3, 020001 as "3". JSON inside JSON is escaped once per level: the answer
    /// Fine/OK is Fine\/OK within answer_data and Fine\\\/OK in the batch. Selected answers go out
    /// as positions counted from 0, so [false, false, true] gives [ 2 ], and the page of type 1 is
    /// left out.
    /// </summary>
    private static readonly Dictionary<string, (Action<ApiManager> Send, string Batch)> Cases = new()
    {
        ["first login"] = (
            server => server.RequestStartupLogin(),
            """[ { "id" : "010001", "account_id" : "me" }, { "id" : "050001" }, { "id" : "070001", "app_type_id" : "1", "package_name" : "a.story" } ]"""),
        ["login"] = (
            server => server.RequestLogin(),
            """[ { "id" : "010001", "account_id" : "me" }, { "id" : "050036" }, { "id" : "010012", "token" : null }, { "id" : "020001", "package_name" : "a.story" }, { "id" : "020009" }, { "id" : "010004" }, { "id" : "010006", "version" : "" }, { "id" : "050001" }, { "id" : "013003" }, { "id" : "070001", "app_type_id" : "1", "package_name" : "a.story" }, { "id" : "060001" }, { "id" : "060002" }, { "id" : "010005", "package_name" : "a.story" }, { "id" : "010007" } ]"""),
        ["account"] = (server => server.RequestUserStatus(), """[ { "id" : "050001" } ]"""),
        ["mail"] = (
            server => server.RequestUpdateEmail("a@b"), """[ { "id" : "050012", "email" : "a@b" }, { "id" : "050001" } ]"""),
        ["languages"] = (
            server => server.RequestLanguageList(), """[ { "id" : "070001", "app_type_id" : "1", "package_name" : "a.story" } ]"""),
        ["texts"] = (
            server => server.RequestI18nMaster(2), """[ { "id" : "070002", "language_id" : "2", "package_name" : "a.story" } ]"""),
        ["language chosen"] = (
            server => server.RequestLanguageSelect(2),
            """[ { "id" : "050007", "language_id" : "2" }, { "id" : "050001" }, { "id" : "070002", "language_id" : "2", "package_name" : "a.story" } ]"""),
        ["subscription"] = (
            server => server.RequestSubscribeEvent("k", null, false), """[ { "id" : "090001", "key" : "k", "token" : null, "regist" : false } ]"""),

        ["stories"] = (server => server.RequestPlovraGroup("a.story"), """[ { "id" : "020008", "package_name" : "a.story" } ]"""),
        ["story by number"] = (server => server.RequestProductPage(3), """[ { "id" : "020001", "plovra_id" : "3" } ]"""),
        ["files"] = (
            server => server.RequestPlovraResource(3, "a.story", ["9f", "a0"]),
            """[ { "id" : "020002", "hash_list" : [ "9f", "a0" ], "plovra_id" : 3, "package_name" : "a.story" } ]"""),
        ["older edition"] = (
            server => server.RequestArchivedManifest(3, 4), """[ { "id" : "020007", "plovra_id" : "3", "serial" : "4" } ]"""),
        ["search"] = (server => server.RequestPlovraSearch(""), """[ { "id" : "020005", "keyword" : "" } ]"""),
        ["favourite"] = (
            server => server.RequestPlovraFavorite(7, isFavorite: true),
            """[ { "id" : "020006", "plovra_id" : "7", "favorite_flg" : "1" }, { "id" : "050003" } ]"""),
        ["store page"] = (
            server => server.RequestStoreUrl(), """[ { "id" : "010003", "package_name" : "a.story", "os_type" : "2" } ]"""),
        ["shop"] = (server => server.RequestShopProduct(), """[ { "id" : "060001" }, { "id" : "060002" } ]"""),
        ["exchange"] = (
            server => server.RequestExchangeAsset(new AssetExchangeData { AssetId = 12, AssetNum = 3, ExchangeAssetGroupId = 2, ExchangeAssetNum = 50 }),
            """[ { "id" : "060004", "exchange_asset_group_id" : "2", "exchange_asset_num" : "50", "asset_id" : "12", "asset_num" : "3" }, { "id" : "050001" } ]"""),
        ["questionnaire"] = (server => server.RequestGetQuestionnaire(1), """[ { "id" : "010011", "question_id" : "1" } ]"""),
        ["answers"] = (
            server => server.RequestAnswerQuestionnaire(new Questionnaire
            {
                QuestionId = 1,
                Pages =
                [
                    new() { PageNo = 1, PageType = 2, Selected = [false, false, true] },
                    new() { PageNo = 2, PageType = 3, Selected = [true, true, false, true] },
                    new() { PageNo = 3, PageType = 4, AnswerText = "Fine/OK" },
                    new() { PageNo = 4, PageType = 1 },
                ],
            }),
            """[ { "id" : "011007", "question_id" : "1", "is_skip" : false, "answer_data" : "[ { \"page_no\" : 1, \"text\" : \"[ 2 ]\" }, { \"page_no\" : 2, \"text\" : \"[ 1, 3 ]\" }, { \"page_no\" : 3, \"text\" : \"Fine\\\/OK\" } ]" } ]"""),
        ["answers skipped"] = (
            server => server.RequestAnswerQuestionnaire(new Questionnaire { QuestionId = 2, IsSkip = true, AnsweredPageCount = -1, Pages = [new()] }),
            """[ { "id" : "011007", "question_id" : "2", "is_skip" : true, "answer_data" : "[]" } ]"""),

        ["slot start"] = (
            server => server.RequestEpisodeStart(12, 3, 2, 1),
            """[ { "id" : "050008", "plovra_id" : "12", "episode_id" : "3", "chapter_id" : "2", "save_slot" : "1" }, { "id" : "050001" }, { "id" : "050005", "plovra_id" : "12" }, { "id" : "050014", "plovra_id" : "12" } ]"""),
        ["slot open"] = (
            server => server.RequestUserStoryOpen(12, 3, 2, 1),
            """[ { "id" : "050008", "plovra_id" : "12", "episode_id" : "3", "chapter_id" : "2", "save_slot" : "1" }, { "id" : "050001" }, { "id" : "050005", "plovra_id" : "12", "episode_id" : "3" }, { "id" : "050014", "plovra_id" : "12" } ]"""),
        ["slot restart"] = (
            server => server.RequestUserStoryRestart(12, 3, 2, 1),
            """[ { "id" : "050009", "plovra_id" : "12", "episode_id" : "3", "chapter_id" : "2", "save_slot" : "1" }, { "id" : "050001" }, { "id" : "050005", "plovra_id" : "12", "episode_id" : "3" }, { "id" : "050014", "plovra_id" : "12" } ]"""),
        ["slot reset"] = (
            server => server.RequestUserStoryReset(Save), """[ { "id" : "050006", "plovra_id" : "3", "episode_id" : "1", "save_slot" : "1" } ]"""),
        ["story end"] = (
            server => server.RequestStoryEnd(Save),
            """[ { "id" : "050017", "plovra_id" : "3", "episode_id" : "1", "chapter_id" : "2" }, { "id" : "050004", "plovra_id" : "3", "episode_id" : "1", "story_id" : "1", "point" : "1", "chapter_id" : "2", "command_id" : "40", "save_slot" : "1", "data" : "" }, { "id" : "050001" } ]"""),
        ["time"] = (
            server => server.UpdateTimeStamp(ApiManager.TimeStampType.TICKET_CONSUMED),
            """[ { "id" : "050010", "last_login" : false, "last_ticket_consumed" : true, "last_local_purchase" : false, "last_remote_purchase" : false } ]"""),
        ["free ticket"] = (server => server.RequestTicketRefill(), """[ { "id" : "050011" }, { "id" : "050001" } ]"""),

        ["solo play"] = (
            server => server.RequestRoomConfirmSolo(3, "1.0.0", "2"),
            """[ { "id" : "010008", "plovra_id" : "3", "app_version" : "1.0.0", "os_type" : "2" } ]"""),
        ["room"] = (
            server => server.RequestRoomConfirm(Pair, 3, "1.0.0", "2", "", ""),
            """[ { "id" : "010008", "partner_matching_identifiers" : [ "ada" ], "player_id" : 7, "plovra_id" : "3", "app_version" : "1.0.0", "os_type" : "2", "partner_app_version" : "", "partner_os_type" : "" } ]"""),
        ["figure"] = (
            server => server.RequestAvaterChoice(Solo, 3, new ServerLogAvatarInfo { Name = "Mira" }, new("", "style_0")),
            """[ { "id" : "010010", "partner_matching_identifiers" : [], "player_id" : 7, "plovra_id" : "3", "chara_name" : "Mira", "chara_resource_id" : ",style_0" } ]"""),
        ["chapter start"] = (
            server => server.RequestGroupEpisodeStart(3, 1, 2, 0, Solo, isResumed: false),
            $$"""[ { "id" : "050031", "plovra_id" : "3", "episode_id" : "1", "chapter_id" : "2", "player_id" : "7", "partner_matching_identifiers" : [], "analytics_datas" : "{{Place}}}" }, { "id" : "020001", "package_name" : "a.story" }, { "id" : "050001" }, { "id" : "080001", "plovra_id" : "3", "episode_id" : "1", "player_id" : "7", "partner_matching_identifiers" : [] }, { "id" : "010009", "partner_matching_identifier" : "", "plovra_id" : "3" }, { "id" : "050019", "plovra_id" : "3", "player_id" : "7", "partner_matching_identifiers" : [] } ]"""),
        ["chapter resumed without a player"] = (
            server => server.RequestGroupEpisodeStart(3, 1, 2, 0, null, isResumed: true),
            """[ { "id" : "020001", "package_name" : "a.story" }, { "id" : "050001" }, { "id" : "080001", "plovra_id" : "3", "episode_id" : "1" }, { "id" : "010009", "plovra_id" : "3" }, { "id" : "050019", "plovra_id" : "3" } ]"""),
        ["ending start"] = (
            server => server.RequestGroupEpisodeStart(3, 1, 2, 4, null, isResumed: true),
            $$"""[ { "id" : "050033", "plovra_id" : "3", "episode_id" : "1", "ending_id" : "4", "round" : "0", "analytics_datas" : "{{Place}}}" }, { "id" : "020001", "package_name" : "a.story" }, { "id" : "050001" }, { "id" : "080001", "plovra_id" : "3", "episode_id" : "1" }, { "id" : "010009", "plovra_id" : "3" }, { "id" : "050019", "plovra_id" : "3" } ]"""),
        ["progress"] = (
            server => server.RequestGroupEpisodeSave(Solo, GroupSaveType.ScenarioEnd, Save),
            """[ { "id" : "050020", "partner_matching_identifiers" : [], "player_id" : 7, "plovra_id" : "3", "command_id" : "40", "sync_command_id" : "12", "episode_id" : "1", "chapter_id" : "2", "serial" : "5", "chapter_flags" : "{\"CFLG_a\":1.0}", "another_act_scenario_ids" : "[]", "round" : "0" } ]"""),
        ["progress of a host"] = (
            server => server.RequestGroupEpisodeSave(Pair, GroupSaveType.GameOverHost, Save),
            """[ { "id" : "050020", "partner_matching_identifiers" : [ "ada" ], "player_id" : 7, "plovra_id" : "3", "command_id" : "40", "sync_command_id" : "12", "episode_id" : "1", "chapter_id" : "2", "serial" : "5", "chapter_flags" : "{\"CFLG_a\":1.0}", "another_act_scenario_ids" : "[]", "round" : "0" }, { "id" : "050022", "partner_matching_identifiers" : [ "ada" ], "player_id" : 7, "plovra_id" : "3", "end_flags" : "", "chapter_branch_ids" : "[]", "round" : "0" } ]"""),
        ["chapter end"] = (
            server => server.RequestGroupEpisodeClear(3, 1, 2, Pair),
            $$"""[ { "id" : "050030", "plovra_id" : "3", "episode_id" : "1", "chapter_id" : "2", "player_id" : "7", "partner_matching_identifier" : [ "ada" ], "analytics_datas" : "{{Place}},\"is_finish\":0}" } ]"""),
        ["event begins"] = (
            server => server.RequestGroupEpisodeEventBegin(Pair, Save, true, "CODE"),
            """[ { "id" : "050034", "partner_matching_identifiers" : [ "ada" ], "player_id" : 7, "plovra_id" : "3", "is_another_act" : "1", "event_type" : "CODE" } ]"""),
        ["event ends"] = (
            server => server.RequestGroupEpisodeEventEnd(Solo, Save, false),
            """[ { "id" : "050020", "partner_matching_identifiers" : [], "player_id" : 7, "plovra_id" : "3", "command_id" : "40", "sync_command_id" : "12", "episode_id" : "1", "chapter_id" : "2", "serial" : "5", "chapter_flags" : "{\"CFLG_a\":1.0}", "another_act_scenario_ids" : "[]", "round" : "0" }, { "id" : "050035", "partner_matching_identifiers" : [], "player_id" : 7, "plovra_id" : "3", "is_another_act" : "0" } ]"""),
        ["new game"] = (
            server => server.RequestStartOver(Solo, 3, 1),
            """[ { "id" : "050032", "partner_matching_identifiers" : [], "player_id" : 7, "plovra_id" : "3", "episode_id" : "1" } ]"""),
        ["endings reached"] = (
            server => server.RequestGetPlayerData(Story), """[ { "id" : "010009", "partner_matching_identifier" : "", "plovra_id" : "3" } ]"""),

        ["game over"] = (
            server => server.RequestGameOverEntry(Solo, 3),
            """[ { "id" : "050026", "partner_matching_identifiers" : [], "player_id" : 7, "plovra_id" : "3" } ]"""),
        ["continue with a ticket"] = (
            server =>
            {
                // These settings are static and feed the analytics text, while the arguments fill
                // the other fields. With Ticket this case expects is_recover 1; with Ruby the skip
                // expects 2.
                ServerLogContext.UseType = ServerLogContext.CurrencyType.Ticket;
                // Arrives unquoted as ticket_use 5. The skip sets no amount and expects 0, so this
                // 5 must not outlive the test.
                ServerLogContext.GameOverTicketUse = 5;
                // Arrives as is_game_over, a quoted "5", which differs from the ticket count
                // beside it by its quotes. Without a reason the field is an empty string, as in
                // the skip.
                ServerLogContext.LastGameOverReason = ServerLogContext.GameOverReason.CodeResultTimeUp;
                // The values above must be set before this call, since the fake server turns the
                // commands into text while the call runs.
                server.RequestGameOverContinue(Solo, 3);
            },
            $$"""[ { "id" : "050027", "partner_matching_identifiers" : [], "player_id" : 7, "plovra_id" : "3", "analytics_datas" : "{{Place}}}", "analytics_datas_story_game_over" : "{\"is_game_over\":\"5\",\"is_recover\":1,\"ticket_use\":5,\"ruby_use\":0,\"is_partner_failed\":\"\"}" }, { "id" : "050001" } ]"""),
        ["skip with rubies"] = (
            server =>
            {
                // The case picks the currency but sets no amount, and ruby_use is expected as 0.
                ServerLogContext.UseType = ServerLogContext.CurrencyType.Ruby;
                // Turns is_partner_failed from "" into "1"; the continue case leaves it unset and
                // shows the empty form.
                ServerLogContext.PartnerBranchFailed = true;
                // This identity is given no partner list, and the batch has no
                // partner_matching_identifiers at all. That differs from Solo, whose empty list is
                // sent as [].
                server.RequestGameOverSkip(new GroupScenarioIdentity { PlayerId = 7 }, 3);
            },
            $$"""[ { "id" : "050028", "player_id" : 7, "plovra_id" : "3", "analytics_datas" : "{{Place}},\"is_situation\":4}", "analytics_datas_story_game_over" : "{\"is_game_over\":\"\",\"is_recover\":2,\"ticket_use\":0,\"ruby_use\":0,\"is_partner_failed\":\"1\"}" }, { "id" : "050001" } ]"""),
        ["given up"] = (
            server => server.RequestGameOverRestart(Solo, 3, 1),
            """[ { "id" : "050029", "partner_matching_identifiers" : [], "player_id" : 7, "plovra_id" : "3", "episode_id" : 1 } ]"""),
        ["endings"] = (
            server => server.RequestGetEndingList(7, Story),
            """[ { "id" : "050023", "partner_matching_identifier" : "ada", "player_id" : "7", "plovra_id" : "3" } ]"""),
        ["ending opened"] = (
            server => server.RequestOpenEnding(2, 7, Story),
            $$"""[ { "id" : "050025", "partner_matching_identifier" : "ada", "player_id" : "7", "plovra_id" : "3", "ending_id" : "2", "round" : "0", "analytics_datas" : "{{Place}},\"is_situation\":5}" }, { "id" : "050001" } ]"""),
        ["endings seen"] = (
            server => server.RequestDisplayedEndingList(Solo, 3),
            """[ { "id" : "050024", "partner_matching_identifiers" : [], "player_id" : 7, "plovra_id" : "3" }, { "id" : "010009", "partner_matching_identifiers" : [], "player_id" : 7, "plovra_id" : 3 } ]"""),
        ["present"] = (
            server => server.RequestPresentAsset(null, 3, 2, 5),
            """[ { "id" : "060007", "partner_matching_identifier" : null, "plovra_id" : "3", "asset_group_id" : "2", "present_num" : "5", "analytics_datas" : "{\"room_id\":\"\",\"avatar_info\":{\"character\":\"\",\"look\":\"\",\"name\":\"\"},\"scenario_id\":\"\",\"chapter_id\":\"\",\"page_id\":\"\",\"is_auto\":0}" }, { "id" : "050001" } ]"""),
        ["products"] = (
            server => server.RequestLocalProductList(Pair, 3, 1),
            """[ { "id" : "080001", "player_id" : "7", "partner_matching_identifiers" : [ "ada" ], "plovra_id" : "3", "episode_id" : "1" } ]"""),
        ["purchase"] = (
            server =>
            {
                // Expected as is_situation 2 at the end of the analytics text. The skip, the
                // opened ending and the two videos expect 4, 5, 22 and 21 although their cases
                // make no such setting.
                ServerLogContext.UseSituation = ServerLogContext.UseKind.Hint;
                // Goes through although Solo has no partner, because the constructor has chosen
                // solo play. The batch buys with 080002 first and then asks for the products
                // (080001) and the account (050001), so both questions stand after the purchase.
                server.RequestLocalPurchase(Solo, new LocalProductData { Key = "ferry", PlovraId = 3, EpisodeId = 1 }, 1);
            },
            $$"""[ { "id" : "080002", "plovra_id" : 3, "episode_id" : 1, "product_key" : "ferry", "product_num" : 1, "player_id" : "7", "partner_matching_identifier" : [], "analytics_datas" : "{{Place}},\"is_situation\":2}" }, { "id" : "080001", "player_id" : "7", "partner_matching_identifiers" : [], "plovra_id" : "3", "episode_id" : "1" }, { "id" : "050001" } ]"""),
        ["video"] = (
            server => server.RequestVideoBonus(),
            $$"""[ { "id" : "050018", "player_id" : 0, "analytics_datas" : "{{Place}},\"is_situation\":22}" }, { "id" : "050001" } ]"""),
        ["video after a chapter"] = (
            server => server.RequestScenarioTicketBonusAdRequest(3, 1, 2),
            $$"""[ { "id" : "050021", "plovra_id" : "3", "episode_id" : "1", "chapter_id" : "2", "player_id" : 0, "analytics_datas" : "{{Place}},\"is_situation\":21}" } ]"""),
        ["mini-game"] = (server => server.RequestMiniGameStart(), """[ { "id" : "013001" }, { "id" : "050001" } ]"""),
        ["mini-game's bonus"] = (server => server.RequestMiniGameAdBonus(), """[ { "id" : "013002" }, { "id" : "050001" } ]"""),

        ["event log"] = (
            server => server.RequestServerLogging("menu_select", 3, 7, ["ada"], "{}", sendBoth: true),
            """[ { "id" : "011008", "log_type" : "menu_select", "plovra_id" : 3, "player_id" : 7, "data" : "{}", "partner_matching_identifiers" : [ "ada" ], "send_both" : true } ]"""),
        ["event log without a partner"] = (
            server => server.RequestServerLogging("menu_select", 3, 0, null, "", sendBoth: true),
            """[ { "id" : "011008", "log_type" : "menu_select", "plovra_id" : 3, "player_id" : 0, "data" : "" } ]"""),
        ["event log of a player whose line to the room is lost"] = (
            _ =>
            {
                // The constructor makes no GroupScenarioManager, so the case adds one. No room is
                // set on it, and the expected room_id is empty.
                Make<GroupScenarioManager>();
                // Fills avatar_info: "bit" becomes the character, "style_1" the look and "Wren"
                // the name. The cases built on Place set no such data and expect all three empty.
                UserDataManager.Instance.UserScenarioSaveDataIndividual = new() { CharaName = "Wren", Resource = new("bit", "style_1") };
                // The lambda ignores its server argument: the sender is called statically and has
                // to find the running ApiManager by itself. The test still reads the fake server's
                // batches, so it also shows that the log goes that way. Error is expected as
                // reason_id 1.
                ServerLogSender.SendMatchingBreak(ServerLogSender.BreakReason.Error);
            },
            """[ { "id" : "011008", "log_type" : "matching_break", "plovra_id" : 0, "player_id" : 0, "data" : "{\"room_id\":\"\",\"avatar_info\":{\"character\":\"bit\",\"look\":\"style_1\",\"name\":\"Wren\"},\"scenario_id\":\"\",\"chapter_id\":\"2\",\"page_id\":\"40\",\"is_auto\":0,\"chat_use\":0,\"reason_id\":1}" } ]"""),
        ["failed batch"] = (
            server => server.RequestErrorReport("[]", "no"), """[ { "id" : "011004", "request" : "[]", "response" : "no" } ]"""),
        ["logged error"] = (
            server => server.RequestStackTraceReport("no", "error", "at"), """[ { "id" : "011005", "condition" : "no", "type" : "error", "trace" : "at" } ]"""),
        ["choice log"] = (
            server => server.RequestUserChoice(new ChoiceLogRequest { PlovraId = 3, RubyNum = -1, Key = "k" }),
            """[ { "id" : "011001", "plovra_id" : "3", "episode_id" : "0", "chapter_id" : "0", "key" : "k", "choice_text" : null, "choice_command_id" : "0", "ruby_num" : "-1", "question_text" : null, "question_command_id" : "0" } ]"""),
        ["chapter log"] = (
            server => server.RequestSurvey(new ChapterLogRequest { PlovraId = 3, Values = { ["b"] = 1, ["a"] = -5 } }),
            """[ { "id" : "011003", "plovra_id" : "3", "episode_id" : "0", "chapter_id" : "0", "b" : "1", "a" : "-5", "desc" : null } ]"""),

        ["debug: new account"] = (server => server.RequestDebugInit(), """[ { "id" : "012001" } ]"""),
        ["debug: new balance"] = (server => server.RequestDebugAssetInit(), """[ { "id" : "012002" }, { "id" : "050001" } ]"""),
        ["debug: grant"] = (
            server => server.RequestDebugAssetGrant(5, 100), """[ { "id" : "012003", "asset_id" : "5", "asset_num" : "100" }, { "id" : "050001" } ]"""),
        ["debug: packages"] = (server => server.RequestDebugPackageList(), """[ { "id" : "012004" } ]"""),
        ["debug: chapter"] = (
            server => server.RequestDebugChapterJump(3, 1, 2, Pair),
            """[ { "id" : "012005", "plovra_id" : "3", "episode_id" : "1", "chapter_id" : "2", "player_id" : "7", "partner_matching_identifiers" : [ "ada" ] }, { "id" : "010009", "partner_matching_identifiers" : [ "ada" ], "plovra_id" : "3" }, { "id" : "050019", "plovra_id" : "3", "player_id" : "7", "partner_matching_identifiers" : [ "ada" ] } ]"""),
        ["debug: ending"] = (
            server => server.RequestDebugEndingOpen(3, [2], Pair),
            """[ { "id" : "012007", "plovra_id" : "3", "player_id" : "7", "ending_ids" : [ 2 ], "partner_matching_identifiers" : [ "ada" ] }, { "id" : "010009", "partner_matching_identifier" : "ada", "plovra_id" : "3" } ]"""),
        ["debug: true endings"] = (
            server => server.RequestDebugTrueEndingOnlyOpenAndPrepareJumpTitle(3, [1, 2], Solo),
            """[ { "id" : "012006", "plovra_id" : "3", "partner_matching_identifiers" : [] }, { "id" : "012007", "plovra_id" : "3", "ending_ids" : [ 1, 2 ], "partner_matching_identifiers" : [] }, { "id" : "012008", "plovra_id" : "3", "partner_matching_identifiers" : [] }, { "id" : "010009", "partner_matching_identifier" : "", "plovra_id" : "3" }, { "id" : "050019", "plovra_id" : "3", "player_id" : "7", "partner_matching_identifiers" : [] } ]"""),
        ["debug: questionnaires"] = (server => server.RequestClearQuestionnaire(3), """[ { "id" : "012009", "plovra_id" : "3" } ]"""),
    };

    /// <summary>
    /// An ApiManager with SendRequest replaced, so the commands are built by the same code as in
    /// the game. xUnit creates the class anew for each case, which is why the batch of interest is
    /// at index 0.
    /// </summary>
    private readonly FakeServer server;

    /// <summary>
    /// Runs before every test and lays down the state that the operations read besides their
    /// arguments. The managers come first, since later lines and some cases use them, partly
    /// through their static Instance.
    /// </summary>
    public CommandTests()
    {
        Make<UserDataManager>();
        Make<MasterDataManager>();
        GameManager game = Make<GameManager>();
        // Comes back as account_id "me" in the 010001 command of both login cases.
        Settings.SetString("platform_account", "me");
        // Gives the package_name "a.story" that batches carry even where the call passes none, as
        // for the store page. Solo play is what lets a purchase without a partner through.
        game.SetPackageName("a.story", isSolo: true);
        // Source of chapter 2 and page 40 in Place: the video case passes no arguments and still
        // expects both.
        game.LoadedSaveData = Save;
        // Save outlives the single test, so a change mark left from building it or from an earlier
        // test is removed here.
        Save.IsDirty = false;
        // Made last, so that it starts with account, package and save in place.
        server = Make<FakeServer>();
    }

    /// <summary>
    /// Hands xUnit the names alone: strings can be serialised, which delegates cannot, so each case
    /// can be listed and run by itself. A new entry in Cases becomes a test without further steps.
    /// </summary>
    public static TheoryData<string> Names => [.. Cases.Keys];

    /// <summary>
    /// The fake server records a batch before it produces an answer, so the comparison does not
    /// depend on whether its default answer, an empty map, can be read: a FormatException there
    /// just refuses the answer. Batches that follow the first are not looked at.
    /// </summary>
    [Theory]
    [MemberData(nameof(Names))]
    public void Each_operation_sends_its_commands(string name)
    {
        // IsSlow is false here, so the answer is delivered within this call and no frames have to
        // be run.
        Cases[name].Send(server);
        // Compares whole strings: the order of commands and fields, spaces and quotes all count.
        // An operation that sends nothing fails at the index with an exception.
        Assert.Equal(Cases[name].Batch, server.Batches[0]);
    }

    /// <summary>
    /// Follows two marked saves through three calls. A mark may go when the server has accepted the
    /// very state that the save still has; a save changed between sending and answer must be sent
    /// again, or the server would miss the change.
    /// </summary>
    [Fact]
    public void Only_changed_saves_are_sent_and_stay_marked_when_they_change_meanwhile()
    {
        // A save of its own, because the test changes it and Save is shared.
        var save = new UserSaveData("") { IsDirty = true };
        // Gets a real path, unlike the save above, because the test later reads the file back.
        var name = new UserPlovraSaveData(Path.Combine(AppPaths.Data, "name")) { IsDirty = true, NickName = "Ada" };
        // Holds the answer back until Deliver is called, which opens the gap between sending and
        // answer that this test needs.
        server.IsSlow = true;
        server.RequestSaveUserData(save, name);
        // 050004 carries the user save and 050015 the name, as the second batch shows by lacking
        // the latter; 011006 goes along both times.
        Assert.Equal(["050004", "050015", "011006"], Ids(server.Batches[0]));

        // Changes the save after its text has gone out, so the server is about to accept a state
        // that is already old.
        save.CommandId++;
        // Each request sets Deliver, so it is not null here and belongs to the latest batch.
        server.Deliver!();
        // If the mark were cleared, the next call would leave out the new CommandId.
        Assert.True(save.IsDirty);
        // Unchanged since it was sent, so the accepted answer clears its mark.
        Assert.False(name.IsDirty);
        // Starts out marked on purpose: if the file still held the old mark, or reading left
        // IsDirty alone, the check below would fail.
        var kept = new UserPlovraSaveData(name.Path) { IsDirty = true };
        // The test writes no such file itself, so a successful read shows that the request or its
        // answer did.
        Assert.True(FileIOManager.ReadBinary(kept));
        Assert.False(kept.IsDirty, "The next run would send it once more.");

        // The save is now the one still marked, and nothing changes it before the answer, so this
        // delivery clears its mark.
        server.RequestSaveUserData(save, name);
        server.Deliver!();
        // Nothing is marked any more, so this call must add no batch; the count of 2 below covers
        // it.
        server.RequestSaveUserData(save, name);
        Assert.Equal(["050004", "011006"], Ids(server.Batches[1]));
        Assert.Equal(2, server.Batches.Count);
    }

    /// <summary>
    /// Outside solo play an identity without partners cannot buy. The call must end in a refusal
    /// and hold back the purchase command, while the questions for products and account still go
    /// out.
    /// </summary>
    [Fact]
    public void Nothing_is_bought_without_a_partner_to_share_it_with()
    {
        // Undoes the solo play that the constructor has set, under which the purchase case sends
        // 080002 for the same identity.
        GameManager.Instance.IsSolo = false;
        ServerAnswer answer = server.RequestLocalPurchase(Solo, new LocalProductData { Key = "ferry" }, 1);
        // Both halves matter: a refusal that was not also done would keep a caller waiting who
        // polls IsDone.
        Assert.True(answer is { IsDone: true, IsAccepted: false });
        // Compared with the purchase case, 080002 is missing from the front and the rest is the
        // same.
        Assert.Equal(["080001", "050001"], Ids(server.Batches[0]));
    }

    /// <summary>
    /// Cuts the batch at each "id" : " and keeps the six characters that follow; the piece before
    /// the first id is skipped. Fields such as plovra_id do not match, because the separator begins
    /// with the quote right before id. So [ { "id" : "050004", "plovra_id" : "3" } ] gives 050004.
    /// It counts on ids of six characters: a longer one would be cut.
    /// </summary>
    private static IEnumerable<string> Ids(string batch) =>
        batch.Split("\"id\" : \"").Skip(1).Select(part => part[..6]);
}
