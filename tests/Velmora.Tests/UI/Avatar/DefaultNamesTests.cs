using Velmora.UI.Avatar;

namespace Velmora.Tests.UI.Avatar;

public sealed class DefaultNamesTests
{
    [Fact]
    public void Characters_of_one_kind_get_different_names()
    {
        AvatarCharacterData[] women = [.. Enumerable.Range(0, 10).Select(number => Make($"{number}", GenderIdentity.Female))];
        int[] places = DefaultNames.Read(DefaultNames.Draw([.. women, Make("he", GenderIdentity.Male)]));

        Assert.Equal(Enumerable.Range(0, 10), places.Take(10).Order());
        Assert.InRange(places[10], 0, 4);
    }

    [Theory]
    [InlineData("")]
    [InlineData("[1, 2")]
    [InlineData("""{"a": 1}""")]
    [InlineData("""["one"]""")]
    public void What_makes_no_sense_proposes_the_first_name(string sent)
    {
        int place = DefaultNames.Read(sent).ElementAtOrDefault(3);
        Assert.Equal(DefaultNames.Find(GenderIdentity.Male, 0), DefaultNames.Find(GenderIdentity.Male, place));
        Assert.Equal(DefaultNames.Find(GenderIdentity.Male, 0), DefaultNames.Find(GenderIdentity.Male, 99));
    }

    [Fact]
    public void Only_looks_that_the_story_has_can_be_shown()
    {
        var catalogue = new AvatarCharacterDataManager([Make("wren", GenderIdentity.Female)]);
        Assert.NotNull(catalogue.GetStylePicture(0, 0));
        Assert.Null(catalogue.GetStylePicture(0, 1));
        Assert.Null(catalogue.GetStylePicture(0, -1));
        Assert.Null(catalogue.GetStylePicture(255, 0));
    }

    private static AvatarCharacterData Make(string name, GenderIdentity gender) =>
        new() { CharacterID = name, GenderIdentities = gender, SpriteStyles = [new(Engine.Drawing.Texture.White)] };
}
