using Velmora.Engine.Drawing;
using Velmora.Stage;

namespace Velmora.Tests.Stage;

/// <summary>What the kinds of nodes make of themselves.</summary>
public sealed class NodeTests : StageTest
{
    [Fact]
    public void Variables_choose_variants()
    {
        LoadStage("""
            <node name="mira">
              <image name="body" w="10" h="10" />
              <variants name="mood" default="calm">
                <image name="calm" w="10" h="10" />
                <node name="happy"><image name="smile" w="10" h="10" /></node>
                <node name="happy"><image name="blush" w="10" h="10" /></node>
              </variants>
              <image name="hat" w="10" h="10" />
            </node>
            """);
        CanvasManager.AddObject("mira", "mira");
        Assert.Equal(["body", "calm", "hat"], Names());

        CanvasManager.SetObjectVar("mira", "mood", "happy");
        Assert.Equal(["body", "smile", "blush", "hat"], Names());

        CanvasManager.SetObjectVar("mira", "mood", "");
        Assert.Equal(["body", "hat"], Names());

        CanvasManager.SetObjectVar("mira", "mood", null);
        Assert.Equal(["body", "calm", "hat"], Names());
    }

    [Fact]
    public void A_picture_named_like_a_variable_stays_one_picture()
    {
        LoadStage("<node name='mira'><image name='mood' w='10' h='10' /></node>");
        CanvasManager.AddObject("mira", "mira");
        Names();

        CanvasManager.SetObjectVar("mira", "mood", "happy");
        Assert.Equal(["mood"], Names());
    }

    [Theory]
    [InlineData("Open\nuntil dusk")]
    [InlineData("Open\\nuntil dusk")]
    public void A_text_follows_its_variable_and_stands_on_its_place(string twoLines)
    {
        LoadStage("<node name='sign'><text name='line' text='Open' size='40' x='100' y='300' /></node>");
        CanvasManager.AddObject("sign", "sign");
        Shown one = Assert.Single(Draw());

        CanvasManager.SetObjectVar("sign", "line", twoLines);
        Shown two = Assert.Single(Draw());

        Assert.Equal((100, 300), (one.Area.X, one.Area.Y));
        Assert.Equal((100, 300), (two.Area.X, two.Area.Y));
        Assert.Equal(one.Area.Height * 2, two.Area.Height, 0);
        Assert.InRange(one.Area.Height, 40, 60);
    }

    [Fact]
    public void A_sequence_shows_its_frames_in_turn()
    {
        LoadStage("""
            <sequence name="fire" times="0.5;0.3" loop="true">
              <image name="low" w="10" h="10" /><image name="high" w="10" h="10" /><image name="never" w="10" h="10" />
            </sequence>
            """);
        CanvasManager.AddObject("fire", "fire");

        Assert.Equal(["low"], Names());
        Assert.Equal(["low"], Names(0.25f));
        Assert.Equal(["high"], Names(0.27f));

        // 520 milliseconds leave 220 of the second frame's 300.
        Assert.Equal(["high"], Names(0.0625f));
        Assert.Equal(["low"], Names(0.03125f));
    }

    [Fact]
    public void Parts_that_were_hidden_or_changed_while_all_was_hidden_come_back()
    {
        LoadStage("""
            <node name="mira">
              <node name="body" visible="false"><image name="coat" w="10" h="10" /></node>
              <variants name="mood" default="calm"><image name="calm" w="10" h="10" /><image name="happy" w="10" h="10" /></variants>
            </node>
            """);
        CanvasManager.AddObject("mira", "mira");
        Assert.Equal(["calm"], Names());

        CanvasManager.ShowObject("mira", isShown: false);
        CanvasManager.SetObjectVar("mira", "mood", "happy");
        Assert.Empty(Names());

        CanvasManager.ShowObject("mira", isShown: true);
        CanvasManager.ShowObject("mira", isShown: true, "body");
        Assert.Equal(["coat", "happy"], Names());
    }

    [Fact]
    public void An_object_keeps_its_colour_over_changes_and_effects()
    {
        LoadStage("""
            <node name="mira">
              <image name="body" w="10" h="10" r="0.5" />
              <variants name="mood" default="calm"><image name="calm" w="10" h="10" /><image name="happy" w="10" h="10" /></variants>
            </node>
            """);
        CanvasManager.AddObject("mira", "mira");
        CanvasManager.SetColor("mira", 0.5f, 1, 1, 0.5f);
        CanvasManager.SetEffect("mira", "sepia");
        CanvasManager.SetObjectVar("mira", "mood", "happy");

        Assert.Equal(
            [("body", new Color(0.25f, 1, 1, 0.5f), "Sepia"), ("happy", new Color(0.5f, 1, 1, 0.5f), "Sepia")],
            Draw().Select(shown => (shown.Name, shown.Color, shown.Material!.Shader)));

        CanvasManager.SetEffect("mira", "normal");
        Assert.All(Draw(), shown => Assert.Equal("Sprite", shown.Material!.Shader));
    }

    [Fact]
    public void Pictures_scroll_and_breathe_on_after_an_effect()
    {
        LoadStage("""
            <node name="sea">
              <scroll speedx="0.5" scalex="2" scaley="0" perspx="0.2" perspy="-0.3"><image name="waves" w="100" h="100" /></scroll>
              <breath heightmap="map.png" weightRX="8" speedR="1">
                <image name="chest" w="100" h="100" px="0" py="0" /><image name="head" path="head.png" x="50" y="100" w="50" h="50" px="0" py="0" />
              </breath>
            </node>
            """);
        CanvasManager.AddObject("sea", "sea");
        Draw();
        CanvasManager.SetEffect("sea", "greyscale");
        Assert.All(Draw(0.25f), shown => Assert.Equal("Greyscale", shown.Material!.Shader));

        CanvasManager.SetEffect("sea", "normal");
        Dictionary<string, Material> drawn = Draw(0.25f).ToDictionary(shown => shown.Name, shown => shown.Material!);
        Assert.Equal(new(0.25f, 0, 0, 0), drawn["waves"].Values["_Offset"]);
        Assert.Equal(new(0.5f, 1, 0, 0), drawn["waves"].Values["_Scale"]);
        Assert.Equal(new(0.7f, 1, 1, 0.8f), drawn["waves"].Values["_Perspective"]);
        Assert.Equal(new(0.5f, 1, 0.5f, 0.5f), drawn["head"].Values["_HTCTransform"]);
        Assert.InRange(MathF.Abs(drawn["head"].Values["_OffsetRG"].X), 0, 2);

        float before = drawn["chest"].Values["_OffsetRG"].X;
        Draw(0.25f);
        Assert.NotEqual(before, drawn["chest"].Values["_OffsetRG"].X);
    }

    private IEnumerable<string> Names(float seconds = 0) => Draw(seconds).Select(shown => shown.Name);
}
