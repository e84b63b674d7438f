/*
 * Checks how tables with loosely typed keys and values become import records for characters,
 * scenes and those who stand in them. Each test hands a dictionary to a FromTable method and
 * compares the record that comes back, nested lists included, so no state is shared. The tests
 * also pin down how names and texts are rewritten for output and when two records are equal.
 */
using Velmora.Debug.Storyloom;

namespace Velmora.Tests.Debug;

/// <summary>The authoring tool's project, as tables of its files describe it.</summary>
public sealed class StoryloomTests
{
    [Fact]
    public void A_character_is_read_with_all_that_the_stage_can_show()
    {
        // Keys match by exact case, so the 5 doesn't replace the 4, and a key that is no string is
        // passed over.
        ImportCharacterMasterData character = ImportCharacterMasterData.FromTable(new Dictionary<object, object?>
        {
            ["characterId"] = 4,
            ["CharacterId"] = 5,
            [7] = "no key",
            ["nickName"] = " Old\u3000Orrin of\u3000",
            ["expressions"] = new Dictionary<object, object?> { ["1"] = "glad", ["2"] = null },
            ["positions"] = new Dictionary<object, object?> { [" 8"] = new Dictionary<object, object?> { ["x"] = 3f, ["scale-pt"] = 2f } },
            ["characterImages"] = new object?[] { new Dictionary<object, object?> { ["imagePath"] = "a.png", ["layer"] = 2 } },
        });

        // Wide spaces count like plain ones: at the ends they go, inside they become underscores.
        Assert.Equal((4, "Old_Orrin_of"), (character.Id, character.GetEffectiveKey()));
        Assert.Equal(["glad", null], character.Expressions!.Select(expression => expression.Name));
        // The id comes from the key, read as a number despite its leading space: " 8" gives 8.
        Assert.Equal(new ImportCharacterPositionData { position_id = 8, x = 3, scale_pt = 2 }, Assert.Single(character.PositionList!));
        Assert.Equal(new ImportCharacterImageData { image = "a.png", layer = 2 }, Assert.Single(character.ImageList!));
        // The table has no styles, which gives an empty list and not null.
        Assert.Empty(character.Styles!);
    }

    [Theory]
    [InlineData("page", "1")]
    [InlineData("page", null)]
    [InlineData("duration", 1)]
    [InlineData("context", 1)]
    [InlineData("character_list", "nobody")]
    public void Nothing_is_read_from_a_table_with_a_value_of_another_kind(string key, object? value) =>
        Assert.Throws<InvalidDataException>(() => ImportSceneMasterData.FromTable(new Dictionary<object, object?> { [key] = value }));

    [Fact]
    public void A_page_says_its_text_in_one_line_and_who_stands_there()
    {
        ImportSceneMasterData scene = ImportSceneMasterData.FromTable(new Dictionary<object, object?>
        {
            ["context"] = "One\r\ntwo\nthree",
            ["duration"] = 2f,
            ["character_list"] = new object?[] { new Dictionary<object, object?> { ["id"] = 1, ["duration"] = -0f } },
        });

        // "\r\n" counts as one break, so it leaves one mark, just as "\n" does.
        Assert.Equal("One¥ntwo¥nthree", scene.GetEscapedContext());
        ImportCharacterStatus standing = Assert.Single(scene.CharacterList!);
        var same = new ImportCharacterStatus { character_id = 1 };
        // -0 and 0 differ in their bits but are equal, so their hash codes must agree too.
        Assert.Equal((same, same.GetHashCode()), (standing, standing.GetHashCode()));
        // A record's generated equality would call two NaN equal; this one must compare as ==
        // does.
        Assert.NotEqual(same with { duration = float.NaN }, same with { duration = float.NaN });
    }
}
