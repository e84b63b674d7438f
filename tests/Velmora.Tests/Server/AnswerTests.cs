using System.Globalization;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.Tests;
using Velmora.Server.Answers;
using Velmora.Wire;

namespace Velmora.Tests.Server;

/// <summary>What the game makes of answers. Reading them is strict, so that no half of one is ever taken for the whole.</summary>
public sealed class AnswerTests : EngineTest
{
    private readonly FakeServer server;

    public AnswerTests()
    {
        Make<UserDataManager>();
        Make<MasterDataManager>();
        Make<GameManager>();
        server = Make<FakeServer>();
    }

    [Fact]
    public void An_answer_with_a_wrong_kind_in_any_place_fails()
    {
        (string Id, WireValue Value)[] answers =
        [
            ("010001", WireValue.Map(("bonus", WireValue.Map(("ticket", 0), ("ruby", 0))), ("is_finish_tutorial", 1), ("is_exist_player", 1))),
            ("050001", WireValue.Map(("user_id", 1), ("ruby", 1), ("lang", 1), ("matching_identifier", "a1"))),
            ("070001", WireValue.List([WireValue.Map(("id", 1), ("title", "English"), ("version", "1"), ("iso", "en"))])),
            ("010009", WireValue.Map(("player_id", 1), ("end_flags", ""), ("is_clear", 1), ("open_ending_ids", WireValue.List([1])))),
            ("050019", WireValue.List([WireValue.Map(("matching_identifier", "a1"), ("chapter_id", 1), ("command_id", 1), ("chapter_flags", ""))])),
            ("080001", WireValue.List([WireValue.List([1, "ferry", 1, 1, 1, 0, 2, 0, 1])])),
            ("020002", WireValue.List([WireValue.List(["http://localhost/a", "a.png", "a1", "", 1])])),
            ("060001", WireValue.List([WireValue.List([1, 2, "", "", "", "", 5, 0, false])])),
            ("050005", WireValue.List([WireValue.Map(("plovra_id", 1), ("episode_id", 1), ("command_id", 1), ("data", ""))])),
            ("020001", WireValue.Map(
                ("plovra_id", 1),
                ("package_name", "a.story"),
                ("episode_list", WireValue.List([WireValue.Map(("episode_id", 1), ("title", "One"))])),
                ("manifest_list", WireValue.List([WireValue.Map(("url", "http://localhost/m"), ("serial", 1))])))),
        ];

        foreach ((string id, WireValue value) in answers)
        {
            Assert.True(IsAccepted(id, value), $"{id} {value}");

            // Some commands may be answered with nothing at all, so the damage is inside.
            foreach (WireValue damaged in Damage(value).Skip(1))
                Assert.False(IsAccepted(id, damaged), $"{id} {damaged}");
        }
    }

    [Fact]
    public void The_end_of_a_chapter_names_its_bonuses_and_its_ending()
    {
        WireValue bonus = WireValue.Map(("matching_identifier", "a1"), ("asset_group_id", 2), ("asset_num", 3));
        server.Answer = _ => WireValue.Map(("050030", WireValue.Map(
            ("clear_bonuses", WireValue.List([bonus])), ("clear_ending_info", WireValue.Map(("ending_id", 4))))));

        GroupEpisodeClearResponse clear = server.RequestGroupEpisodeClear(1, 1, 1, null).Value!;
        Assert.Equal(("a1", 2, 3), (clear.ClearBonuses[0].MatchingIdentifier, clear.ClearBonuses[0].AssetGroupId, clear.ClearBonuses[0].AssetNum));
        Assert.Empty(clear.VideoBonuses);
        Assert.Equal(4, clear.ClearEndingId);
    }

    [Theory]
    [InlineData("version_check", "error_type", RoomConfirmResponse.ErrorKind.Version)]
    [InlineData("same_user", "title_i18n_key", RoomConfirmResponse.ErrorKind.SameUser)]
    public void Two_who_cannot_play_together_are_told_why(string reason, string key, RoomConfirmResponse.ErrorKind expected)
    {
        WireValue detail = key == "error_type" ? 2 : "SAME_USER";
        server.Answer = _ => WireValue.Map(("010008", WireValue.Map(("error", WireValue.Map((reason, WireValue.Map((key, detail))))))));

        RoomConfirmResponse confirmation = server.RequestRoomConfirm(new(), 1, "", "", "", "").Value!;
        Assert.Equal(expected, confirmation.Error!.Kind);
        Assert.Equal(detail.ToString(), confirmation.Error.TitleI18nKey ?? ((int)confirmation.Error.Target).ToString(CultureInfo.InvariantCulture));
    }

    [Fact]
    public void A_page_of_a_questionnaire_begins_with_its_number()
    {
        server.Answer = _ => WireValue.Map(("010011", WireValue.Map(("is_answered", false), ("question_data", WireValue.List(
        [
            WireValue.Map(("page_no", 1), ("page_type", 3), ("text_key_array", WireValue.List(["Q", "A", "B"]))),
            WireValue.Map(("page_type", 3), ("page_no", 2)),
            WireValue.Map(("page_type", 3)),
        ])))));

        Questionnaire questionnaire = server.RequestGetQuestionnaire(1).Value!;
        Assert.Equal([(1, 3, 3), (2, -1, 0)], questionnaire.Pages.Select(page => (page.PageNo, page.PageType, page.Selected.Count)));
    }

    [Fact]
    public void What_was_paid_for_is_not_paid_for_again_though_the_answer_cannot_be_read()
    {
        server.Answer = _ => WireValue.Map(("050001", WireValue.Map(("ruby", "many"))));
        Assert.True(server.RequestGameOverContinue(new(), 1).IsAccepted);
    }

    [Fact]
    public void The_same_fault_is_reported_once_whatever_else_fails_between()
    {
        server.RequestStackTraceReport("lamp", "error", "");
        server.RequestErrorReport("[]", "lamp");
        server.RequestStackTraceReport("lamp", "error", "");
        Assert.Equal(2, server.Batches.Count);
    }

    [Fact]
    public void What_could_not_be_reported_is_reported_the_next_time_and_without_the_players_home()
    {
        string home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        server.Answer = _ => null;
        server.RequestStackTraceReport($"{home}/lamp", "error", $"in {home}/lamp.cs");
        server.Answer = _ => WireValue.Map();
        server.RequestStackTraceReport($"{home}/lamp", "error", $"in {home}/lamp.cs");
        Assert.Equal(2, server.Batches.Count);
        Assert.Contains("""in ~\/lamp.cs""", server.Batches[1]);
        Assert.DoesNotContain(Path.GetFileName(home), server.Batches[1]);
    }

    /// <summary>Copies of a value that have a list where something else stood, or a number where a list stood: one for each place.</summary>
    private static IEnumerable<WireValue> Damage(WireValue value)
    {
        yield return value.IsList ? 1 : WireValue.List([value]);

        if (value.IsList)
        {
            IReadOnlyList<WireValue> items = value.AsList()!;
            for (int i = 0; i < items.Count; i++)
            {
                foreach (WireValue damaged in Damage(items[i]))
                    yield return WireValue.List(items.Select((item, place) => place == i ? damaged : item));
            }
        }
        else if (value.IsMap)
        {
            (string Key, WireValue Value)[] fields = [.. value.AsFields()];
            for (int i = 0; i < fields.Length; i++)
            {
                foreach (WireValue damaged in Damage(fields[i].Value))
                    yield return WireValue.Map(fields.Select((field, place) => place == i ? (field.Key, damaged) : field));
            }
        }
    }

    private bool IsAccepted(string id, WireValue value)
    {
        server.Answer = _ => WireValue.Map((id, value));
        return server.RequestUserStatus().IsAccepted;
    }
}
