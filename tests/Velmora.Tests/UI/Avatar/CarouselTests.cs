using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Tests;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Events;
using Velmora.Engine.UI.Layout;
using Velmora.UI.Avatar;
using Velmora.UI.Avatar.Carousel;

namespace Velmora.Tests.UI.Avatar;

public sealed class CarouselTests : EngineTest
{
    private readonly AvatarCharacterScrollViewItem carousel;
    private readonly List<int> seen = [];
    private int rests;

    public CarouselTests()
    {
        var canvas = new SceneObject("canvas", isLayout: true);
        canvas.AddComponent<Canvas>();
        var root = new SceneObject("carousel", canvas, isLayout: true);
        var view = new SceneObject("view", root, isLayout: true);
        var strip = new SceneObject("strip", view, isLayout: true);
        strip.AddComponent<GridLayout>().Rows = 1;
        strip.AddComponent<ContentFitter>().FitsWidth = true;
        var item = new SceneObject("item", root, isLayout: true) { IsActive = false };
        item.AddComponent<AvatarCharacterAvatarItem>().Picture = new SceneObject("picture", item, isLayout: true).AddComponent<Image>();

        carousel = root.AddComponent<AvatarCharacterScrollViewItem>();
        carousel.ScrollRect = view.AddComponent<AvatarCharacterScrollRect>();
        carousel.ScrollRect.Content = (LayoutTransform)strip.Transform;
        carousel.ScrollRect.Vertical = false;
        carousel.Content = strip.GetComponent<GridLayout>();
        carousel.ItemTemplate = item.GetComponent<AvatarCharacterAvatarItem>();
        carousel.ScrollRect.PageChanged.Add(carousel.OnScrollValueChanged);
        carousel.ScrollRect.OnScrollEnd.Add(() => rests++);
        carousel.OnAvatarChanged.Add(seen.Add);
    }

    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(9)]
    public void Looks_go_round_in_both_directions_and_come_to_rest(int count)
    {
        Fill(count, start: 0);
        for (int i = 0; i <= count; i++)
        {
            int rested = rests;
            carousel.OnClickFlickR();
            Steps(60);
            Assert.True(rests > rested);
        }

        Assert.Equal([0, .. Enumerable.Range(1, count + 1).Select(look => look % count)], seen);
        carousel.OnClickFlickL();
        Steps(60);
        Assert.Equal(0, seen[^1]);

        int before = rests;
        Steps(60);
        Assert.Equal(before, rests);
    }

    [Fact]
    public void Whoever_is_quick_gets_one_look_further_for_each_press()
    {
        Fill(2, start: 1);
        for (int i = 0; i < 5; i++)
        {
            carousel.OnClickFlickL();
            Step();
        }

        Assert.Equal([1, 0, 1, 0, 1, 0], seen);
    }

    [Fact]
    public void A_single_look_stays_where_it_is()
    {
        Fill(1, start: 0);
        carousel.OnClickFlickR();
        carousel.ScrollRect!.OnScroll(new PointerEvent(default) { Wheel = new Vector2(0, 1) });
        Steps(60);
        Assert.Equal([0], seen);
    }

    [Fact]
    public void The_carousel_can_be_filled_again_with_fewer_looks()
    {
        Fill(5, start: 4);
        Fill(2, start: 7);
        Steps(60);
        Assert.Equal([4, 0], seen);
    }

    private void Fill(int looks, int start)
    {
        var character = new AvatarCharacterData { CharacterID = "wren", SpriteStyles = [.. Enumerable.Range(0, looks).Select(_ => new Sprite(Texture.White))] };
        carousel.InitContent([.. Enumerable.Range(0, looks).Select(look => new AvatarEntry(character, look))], start);
        Steps(5);
    }
}
