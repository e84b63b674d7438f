using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;

namespace Velmora.Tests.UI;

public sealed class AnnounceTests : InterfaceTest
{
    private readonly List<string> ended = [];

    [Fact]
    public void Banners_take_turns_and_count_only_their_own_time()
    {
        var queue = new AnnounceQueue(Manager.AnnounceLayer!);
        HXUIAnnounce[] banners = [Show(queue, "a"), Show(queue, "b"), Show(queue, "c")];
        Assert.Equal([1, 2, 3], banners.Select(banner => banner.Order));
        Assert.Equal([true, false, false], banners.Select(banner => banner.SceneObject.IsActive));

        Steps(70);
        Assert.Equal(["a"], ended);
        Assert.Equal([false, true, false], banners.Select(banner => banner.SceneObject.IsActive));

        Steps(140);
        Assert.Equal(["a", "b", "c"], ended);
        Assert.Equal(1, Show(queue, "d").Order);
    }

    [Fact]
    public void Closing_all_ends_the_one_that_shows_and_drops_the_others()
    {
        var queue = new AnnounceQueue(Manager.AnnounceLayer!);
        HXUIAnnounce[] banners = [Show(queue, "a"), Show(queue, "b")];
        queue.CloseAll();

        Assert.Equal(["a"], ended);
        Assert.All(banners, banner => Assert.True(banner.IsDestroyed));
    }

    private HXUIAnnounce Show(AnnounceQueue queue, string name)
    {
        HXUIAnnounce banner = MakeUnit<HXUIAnnounce>(Manager.AnnounceLayer);
        banner.LifeTime = 1;
        queue.Show(banner, null, _ => ended.Add(name));
        return banner;
    }
}
