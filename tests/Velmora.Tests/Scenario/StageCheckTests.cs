using Velmora.Scenario.Checking;
using Velmora.Stage;
using Velmora.Tests.Stage;

namespace Velmora.Tests.Scenario;

public sealed class StageCheckTests : StageTest
{
    private const string Hero = "<dragonbones uiname='hero' path='cast_ske.json' armature='hero'/>";
    private const string Twin = "<dragonbones uiname='twin' path='cast_ske.json' armature='twin'/>";

    public StageCheckTests()
    {
        Files.Write("cast_ske.json", $$"""
            {"armature": [
              {{Figure("hero", "eyes", "eyes_bow", "eyes_wide")}},
              {{Figure("twin", "hat", "hat_cap", "hat_straw")}}
            ]}
            """);
        Files.Write("cast_tex.json", """{"imagePath": "cast.png"}""");
        Files.Write("rise.xml", "<animation loop='yes'/>");

        static string Figure(string name, string slot, params string[] pictures) => $$"""
            {"name": "{{name}}", "slot": [{"name": "{{slot}}"}], "animation": [{"name": "idle"}],
             "skin": [{"slot": [{"name": "{{slot}}", "display": [{{string.Join(',', pictures.Select(picture => $$"""{"name": "{{picture}}"}"""))}}]}]}]}
            """;
    }

    [Theory]
    [InlineData("<dragonbones path='cast_tex.json' armature='hero'/>", "the path of a figure ends in _ske.json, and \"cast_tex.json\" does not.")]
    [InlineData("<dragonbones path='cast_ske.json' armature='heor'/>", "\"cast_ske.json\" has no figure \"heor\". Did you mean 'hero'?")]
    [InlineData("<dragonbones path='cast_ske.json' armature='hero' animation='ilde'/>", "the figure has no motion \"ilde\". Did you mean 'idle'?")]
    [InlineData("<dragonbones path='cast_ske.json' armature='hero' slotTags='eyes:bwo'/>", "no picture for \"eyes\" has \"bwo\" in its name. Did you mean 'bow'?")]
    [InlineData($"{Hero}<dragonbonestags tags='eyes:bow;hat:cap'/>", "no picture for \"eyes\" has \"bow;hat:cap\" in its name. Looks have commas between them, as in eyes:happy,mouth:smile.")]
    [InlineData($"{Hero}<dragonbonestags tags='eys:bow'/>", "no slot of a figure begins with \"eys\". Did you mean 'eyes'?")]
    [InlineData($"{Hero}<dragonbonestags tags='bow'/>", "\"bow\" begins without a slot: looks are written as eyes:happy,mouth:smile.")]
    [InlineData($"{Hero}<dragonbonestags target='heor' tags='eyes:bow'/>", "\"it\" has no figure \"heor\" to dress. Did you mean 'hero'?")]
    [InlineData($"<dragonbonestags target='hero' tags='eyes:bow'/>{Hero}", "this dresses only figures that stand before it.")]
    [InlineData("<sequence><image w='9' h='9'/></sequence>", "a sequence shows nothing without times, the seconds for each of its parts.")]
    [InlineData("<sequence times='1'><image w='9' h='9'/><image w='9' h='9'/></sequence>", "with a single time a sequence shows all its parts at once.")]
    [InlineData("<sequence times='1;1'><node/><node/><node/></sequence>", "the sequence has 3 parts, but times for 2, so the others never show.")]
    [InlineData("<image src='cast.png' w='9' h='9'/>", "<image> has no \"src\". Did you mean 'path'?")]
    [InlineData("<text>Ahoy</text>", "\"Ahoy\" does not show: what a <text> says stands in its attribute, as in <text text=\"Hello\"/>.")]
    [InlineData("<sequence times='500;500'><node/><node/></sequence>", "times counts seconds, and \"500;500\" are very long.")]
    [InlineData("<scroll speedx='1'><node><image w='9' h='9'/></node></scroll>", "only images right inside a scroll drift, and it has none.")]
    [InlineData("<scroll><image w='9' h='9'/></scroll>", "a scroll stands still without speedx or speedy.")]
    [InlineData("<scroll speedx='50'><image w='9' h='9'/></scroll>", "a scroll counts whole pictures a second, and this one is a blur.")]
    [InlineData("<breath heightmap='cast.png'><image w='9' h='9'/></breath>", "nothing breathes without a heightmap and a weight, such as weightRY.")]
    [InlineData("<cameraalpha scaleFrom='2' scaleTo='1'/>", "nothing fades here, for scaleTo is no more than scaleFrom.")]
    [InlineData("<variants name='mood'><image w='9' h='9'/></variants>", "what has no name in variants never shows.")]
    [InlineData("<anchor aspect0_w='9'/>", "the shape of a screen has a w and an h, as in aspect0_w=\"9\" aspect0_h=\"16\".")]
    [InlineData("<image path='cast_ske.json' w='9' h='9'/>", "\"cast_ske.json\" is no picture of a kind that the game can show, such as png or jpg.")]
    [InlineData("<imgae path='cast.png'/>", "<imgae> has no \"path\". Did you mean '<image>'?")]
    [InlineData("</node><node>", "without a name nothing can bring this on the stage.")]
    [InlineData("<animation path='rise.xml'><node/></animation>", "rise.xml:1: loop must be true or false.")]
    public void What_an_element_asks_for_in_vain_is_told(string element, string told)
    {
        string mistake = Assert.Single(Check(element));
        Assert.Equal(told.StartsWith("rise", StringComparison.Ordinal) ? told : $"stage.xml:3: {told}", mistake);
    }

    [Theory]
    [InlineData($"{Hero}<dragonbonestags tags='eyes:'/>")]
    [InlineData($"{Hero}<dragonbonestags tags='eyes:none'/>")]
    [InlineData($"{Hero}<dragonbonestags target='hero'/>")]
    [InlineData($"{Hero}<dragonbonestags tags='eyes:bow,angry'/>")]
    [InlineData($"{Hero}{Twin}<dragonbonestags tags='eyes:wide,hat:cap'/>")]
    [InlineData($"{Hero}<dragonbonestags tags='eyes:wide,hat:cap'/></node><node name='other'>{Twin}")]
    [InlineData("<variants name='hat' default='none'><image name='cap' w='9' h='9'/><image name='straw' w='9' h='9'/></variants>")]
    [InlineData("<sequence times='120;240'><node/><node/></sequence>")]
    [InlineData("<scroll speedy='-12'><image w='9' h='9'/></scroll>")]
    public void What_is_sound_passes_without_a_word(string elements) => Assert.Empty(Check(elements));

    [Fact]
    public void A_stage_can_have_a_place_of_its_own_for_an_included_one()
    {
        Files.Write("stage/places.xml", "<canvas><node name='pier'/></canvas>");
        Files.Write("stage/layout.xml", "<canvas w='9' h='9'><include path='places.xml'/><node name='pier'/></canvas>");
        Assert.True(CanvasManager.Load("stage/layout.xml"));
        Assert.Empty(CheckStage());
    }

    private static IEnumerable<string> CheckStage()
    {
        var files = new FileList(null);
        return StageCheck.FindMistakes(CanvasManager.Document!, files, new FigureCheck(CanvasManager.Document!, files));
    }

    /// <summary>What the check says of an object "it" of the stage, and what was told while the stage was read.</summary>
    private List<string> Check(string elements)
    {
        List<string> told = [];
        Log.Written += entry => told.Add(entry.Message);
        LoadStage($"<node name='it'>{elements}</node>");
        told.AddRange(CheckStage());
        Step();
        return told;
    }
}
