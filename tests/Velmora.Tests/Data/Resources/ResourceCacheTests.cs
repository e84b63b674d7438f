using System.Runtime.CompilerServices;
using Velmora.Data.Resources;
using Velmora.Engine.Drawing;
using Velmora.Engine.Tests;

namespace Velmora.Tests.Data.Resources;

public sealed class ResourceCacheTests : EngineTest
{
    private sealed class Album(int size) : ResourceCache<Texture>
    {
        public List<string> Loaded { get; } = [];

        protected override bool IsFull() => Kept.Count >= size;

        protected override Texture? TryLoad(string name)
        {
            Loaded.Add(name);
            return name switch
            {
                "missing" => null,
                "damaged" => throw new FormatException(),
                _ => Texture.FromPixels(name, 1, 1, new byte[4]),
            };
        }
    }

    [Fact]
    public void The_resources_used_last_are_kept()
    {
        var album = new Album(2);
        foreach (string name in new[] { "a", "b", "a", "c", "a", "b" })
            LoadAndDrop(album, name);

        Assert.Equal(["a", "b", "c"], album.Loaded[..3]);
        GC.Collect();
        LoadAndDrop(album, "c");
        Assert.Equal("c", album.Loaded[^1]);
    }

    [Fact]
    public void What_is_in_use_elsewhere_is_found_again_until_it_is_destroyed()
    {
        var album = new Album(1);
        Texture picture = album.Load("a")!;
        album.Load("b");

        Assert.Same(picture, album.Load("a"));

        picture.Destroy();
        ResourceCache<Texture>.ClearAll();
        Assert.NotSame(picture, album.Load("a"));
    }

    [Fact]
    public void What_is_in_use_can_be_loaded_anew_for_whoever_asks_next()
    {
        var album = new Album(2);
        Texture picture = album.Load("a")!;
        ResourceCache<Texture>.ReloadAll("a");
        ResourceCache<Texture>.ReloadAll("b");
        Assert.Equal(["a", "a"], album.Loaded);
        Assert.NotSame(picture, album.Load("a"));
        GC.KeepAlive(picture);
    }

    [Fact]
    public void A_missing_or_damaged_file_is_tried_once_until_the_cache_is_cleared()
    {
        var album = new Album(9);
        for (int i = 0; i < 2; i++)
        {
            Assert.Null(album.Load("missing"));
            Assert.Null(album.Load("damaged"));
            Assert.Null(album.Load(""));
        }

        album.Clear();
        album.Load("missing");
        Assert.Equal(["missing", "damaged", "missing"], album.Loaded);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void LoadAndDrop(Album album, string name) => album.Load(name);
}
