using Velmora.Data.Resources;
using Velmora.Engine.Drawing;
using Velmora.Engine.Tests;

namespace Velmora.Tests.Data.Resources;

public sealed class TextureCacheTests : EngineTest
{
    private readonly Shelf shelf = new();

    public TextureCacheTests() => ResourceProvider.Provider = shelf;

    [Fact]
    public void Pictures_are_read_by_their_content_and_named_by_their_resource()
    {
        var cache = new TextureCache();
        Texture? texture = cache.Load("img/lamp.png");

        Assert.Equal(("img/lamp.png", 16, 16), (texture!.Name, texture.Width, texture.Height));
        Assert.Null(cache.Load("damaged.tga"));
        Assert.Null(cache.Load("text.png"));
        Assert.Null(cache.Load("missing.png"));
    }

    [Theory]
    [InlineData(0, 0, 1)]
    [InlineData(2, 0, 2)]
    [InlineData(-1, 0, 4)]
    [InlineData(-1, 3 * 1024, 3)]
    public void A_cache_keeps_as_much_as_its_owner_allows(int maxCount, int maxMemory, int kept)
    {
        var cache = new TextureCache();
        cache.SetMaxCount(maxCount);
        cache.SetMaxMemory(maxMemory);

        foreach (string name in new[] { "a", "b", "c", "d" })
            cache.Load(name);

        // Each picture takes 16 × 16 × 4 bytes.
        Assert.Equal(kept * 1024, cache.EstimateMemory());
    }

    /// <summary>Every name leads to a picture, but for a few.</summary>
    private sealed class Shelf : ResourceProvider
    {
        private static readonly byte[] Picture = [0, 0, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 16, 0, 16, 0, 32, 0, .. new byte[1024]];

        protected override byte[]? Load(string name) => name switch
        {
            "missing.png" => null,
            "text.png" => "no picture"u8.ToArray(),
            "damaged.tga" => Picture[..100],
            _ => Picture,
        };
    }
}
