/*
 * Checks how layout documents turn into trees of nodes, how they are written back, and what is
 * told when they cannot be read. Each test writes documents into a story shelf that the
 * constructor makes the global resource provider, and then loads one by its path. Most go through
 * the Load helper, which insists on success; tests of failure call the document's own Load to see
 * its result or exception. The last tests set the window size, because anchors take their offset
 * from the shape of the screen.
 */
using System.Numerics;
using Velmora.Data.Resources;
using Velmora.Engine.Tests;
using Velmora.Stage.Layout;

namespace Velmora.Tests.Stage;

/// <summary>How layout documents are read.</summary>
public sealed class CanvasDataTests : EngineTest
{
    private readonly StoryShelf files = new();

    /// <summary>
    /// The provider is static, so it has to be in place before a document is loaded: includes are
    /// looked up through it as well.
    /// </summary>
    public CanvasDataTests() => ResourceProvider.Provider = files;

    [Fact]
    public void Included_documents_come_after_the_main_one_last_to_first()
    {
        files.Write("ch/main.xml", "<canvas w='600' h='1000'><include path='a.xml' /><node name='m' /><include path='sub/b.xml' /></canvas>");
        files.Write("ch/a.xml", "<canvas w='1'><include path='a1.xml' /><layer name='late' camera='character' /><node name='a' /></canvas>");
        files.Write("ch/a1.xml", "<canvas><node name='a1' /></canvas>");
        files.Write("ch/sub/b.xml", "<canvas><layer name='soon' influence='0.5' /><layer camera='nameless' /><node name='b' /></canvas>");

        // Paths count from the folder of the document that includes them, so sub/b.xml is found
        // under ch.
        CanvasData document = Load("ch/main.xml");
        // The size comes from the main document; the width of 1 in a.xml does not replace it.
        Assert.Equal((600, 1000), (document.Width, document.Height));
        Assert.Equal(["m", "b", "a", "a1"], document.GetNodes("node").Select(node => node.id));
        // This list runs the other way round from the nodes: a document is entered after the ones
        // it includes itself, so a1 stands before a.
        Assert.Equal(["ch/a1.xml", "ch/a.xml", "ch/sub/b.xml"], document.Includes);
        // A layer without a name is dropped, and one without an influence gets 1.
        Assert.Equal([("soon", null, 0.5f), ("late", "character", 1)], document.Layers.Select(layer => (layer.Name, layer.Camera, layer.Influence)));
    }

    [Fact]
    public void Elements_become_nodes_of_their_kind_and_attributes_their_fields()
    {
        files.Write("main.xml", """
            <canvas>
              <!-- Comments do not count. -->
              <figure as="image" name="hero" uiname="Hero" id="no" type="no" x="1.5" X="9" path="" colour="red" />
              <parts name="mood" default="calm"><node name="calm" /><node /></parts>
              <Image name="plain" visible="FALSE" />
            </canvas>
            """);
        CanvasData document = Load("main.xml");

        var hero = Assert.IsType<CanvasData.Image>(document.GetNode("hero"));
        // The type is the name of the element, not the attribute "type". Names of attributes are
        // case-sensitive, so X does not overwrite x, and an empty path reads as null.
        Assert.Equal(("Hero", "figure", 1.5f, null), (hero.name, hero.type, hero.x, hero.path));
        Assert.Equal("calm", Assert.IsType<CanvasData.Variants>(document.GetNode("mood")).@default);
        Assert.Equal(["calm", "_ID#0"], document.GetNode("mood")!.Children.Select(node => node.id));
        // Names of elements are case-sensitive too: "Image" is no image and becomes a plain node,
        // while the value "FALSE" is understood in any case.
        Assert.Equal("node", document.GetNode("plain")!.Kind);
        Assert.False(document.GetNode("plain")!.visible);
        // The lookup by name covers the top level of the document, not the children of a node.
        Assert.Null(document.GetNode("calm"));
        Assert.Equal(["calm", "_ID#0"], Assert.Single(document.GetNode("mood")!.GetVars()).Value);
    }

    [Fact]
    public void A_written_document_reads_the_same()
    {
        files.Write("main.xml", """
            <canvas w="600" h="1000" tex_cache_count="4">
              <layer name="front" camera="foreground" influence="0.5" />
              <node name="hero" layer="front" scale="0.5">
                <figure as="image" name="coat" layer="front" path="coat.png" y="-3" visible="false" />
                <parts name="mood" default="calm" />
              </node>
              <anchor name="left" aspect9_w="9" aspectScale9="1.5" />
              <include path="sky.xml" />
            </canvas>
            """);
        files.Write("/sky.xml", "<canvas><image name='moon' path='moon.png' /></canvas>");
        CanvasData document = Load("main.xml");
        string written = document.ToXml();
        files.Write("copy.xml", written);

        // Comparing two written texts shows that nothing is lost or reordered on a second round.
        // It would not show what the first reading had already dropped, hence the separate checks
        // below.
        Assert.Equal(written, Load("copy.xml").ToXml());
        Assert.NotNull(Load("copy.xml").GetNode("moon"));
        Assert.Contains("<figure as=\"image\" path=\"coat.png\"", written);
        // The coat names the same layer as its parent, and that repeated attribute must not appear
        // before "visible".
        Assert.DoesNotContain("layer=\"front\" visible", written);
        Assert.Contains("\"aspectScale9\":1.5", document.ToJson());
    }

    [Theory]
    [InlineData("<canvas><node></canvas>")]
    [InlineData("<Canvas />")]
    [InlineData("<canvas><include path='missing.xml' /></canvas>")]
    [InlineData("<canvas><include path='main.xml' /></canvas>")]
    public void A_document_that_cannot_be_read_leaves_nothing(string text)
    {
        files.Write("/main.xml", text);
        var document = new CanvasData();

        // The cases are broken XML, a root in the wrong case, a missing include and a document
        // that includes itself. All of them give false instead of an exception, unlike a bad value
        // in an attribute.
        Assert.False(document.Load("/main.xml"));
        Assert.Empty(document.Nodes);
    }

    [Fact]
    public void A_value_of_the_wrong_kind_is_told_with_file_and_line()
    {
        files.Write("main.xml", "<canvas>\n<node visible='1' />\n</canvas>");

        // The node stands on the second line, which the message has to name.
        FormatException error = Assert.Throws<FormatException>(() => new CanvasData().Load("main.xml"));
        Assert.Equal("main.xml:2: visible cannot be \"1\".", error.Message);
    }

    [Fact]
    public void Documents_that_include_each_other_without_an_end_are_refused()
    {
        // No file includes itself, so a check for circles finds nothing. But each includes the
        // next one twice, which doubles the readings at every step: 30.xml would be read 2^30
        // times.
        for (int i = 0; i < 30; i++)
            files.Write($"/{i}.xml", $"<canvas>\n<include path='{i + 1}.xml' /><include path='{i + 1}.xml' /></canvas>");
        files.Write("/30.xml", "<canvas />");

        FormatException error = Assert.Throws<FormatException>(() => new CanvasData().Load("/0.xml"));
        // Which file passes the limit is left open; the line is 2 because every include stands
        // there.
        Assert.EndsWith(".xml:2: more than 500 files are included.", error.Message);
    }

    [Fact]
    public void A_node_lists_all_files_that_it_needs()
    {
        files.Write("chara/hero_tex.json", """{"imagePath":"atlas/hero_tex.png"}""");
        files.Write("main.xml", """
            <canvas>
              <node name="all">
                <image path="coat.png"><animation path="sway.xml" /></image><image />
                <breath heightmap="map.png" />
                <dragonbones path="chara/hero_ske.json" /><dragonbones path="other.json" /><dragonbones path="lost_ske.json" />
              </node>
            </canvas>
            """);

        // A skeleton ending in "_ske.json" brings its atlas, and the atlas its image, whose path
        // counts from the atlas's folder. The lost atlas is listed although it does not exist, but
        // no image can be read from it. An image without a path adds nothing.
        Assert.Equal(
            [
                "coat.png", "sway.xml", "map.png", "chara/hero_ske.json", "chara/hero_tex.json", "chara/atlas/hero_tex.png",
                "other.json", "lost_ske.json", "lost_tex.json",
            ],
            Load("main.xml").GetNode("all")!.GetAssetsList());
    }

    [Theory]
    [InlineData(1080, 2340, -40)]
    [InlineData(1080, 1920, 0)]
    [InlineData(1080, 1440, 10)]
    public void An_anchor_lies_where_the_shape_of_the_screen_wants_it(int width, int height, int offset)
    {
        // The widths and heights have the shapes 9:19.5, 9:16 and 3:4, which fit aspects 0, 1 and
        // 3. The missing aspect 2 must not end the search.
        Backend.WindowSize = (width, height);
        files.Write("main.xml", """
            <canvas><anchor name="left" x="5" scale="2"
              aspect0_w="9" aspect0_h="19.5" aspectOffset0_y="-40" aspect1_w="9" aspect1_h="16" aspect3_w="3" aspect3_h="4" aspectOffset3_y="10" aspectScale3="0" />
            </canvas>
            """);
        var anchor = (CanvasData.Anchor)Load("main.xml").GetNode("left")!;

        Assert.Equal(new Vector2(5, offset), anchor.GetPosAndOffset());
        // The scale of 0 given for 3:4 counts as not set, so the anchor's own scale of 2 holds on
        // all three screens.
        Assert.Equal(2, anchor.GetScale());
    }

    [Theory]
    [InlineData("LeftSide", -40)]
    [InlineData("middle", 0)]
    public void Places_at_the_sides_know_long_screens_by_themselves(string name, int offset)
    {
        Backend.WindowSize = (1080, 2340);
        var anchor = new CanvasData.Anchor { name = name };
        // No aspects are given here, so the name alone decides whether a screen of 9:19.5 moves
        // the place by -40.
        anchor.SetDefault();
        Assert.Equal(new Vector2(0, offset), anchor.GetPosAndOffset());
    }

    private static CanvasData Load(string path)
    {
        var document = new CanvasData();
        Assert.True(document.Load(path));
        return document;
    }
}
