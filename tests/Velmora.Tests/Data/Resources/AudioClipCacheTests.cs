using Velmora.Data.Resources;
using Velmora.Engine.Tests;

namespace Velmora.Tests.Data.Resources;

public sealed class AudioClipCacheTests : EngineTest
{
    [Theory]
    [InlineData(0, 0)]
    [InlineData(2, 1)]
    public void A_cache_keeps_as_many_sounds_as_its_owner_allows(int maxCount, int loadsAgain)
    {
        var shelf = new Shelf();
        ResourceProvider.Provider = shelf;
        var cache = new AudioClipCache();
        cache.SetMaxCount(maxCount);

        Assert.Equal(("sound/bell", 0.5f), cache.Load("sound/bell") is { } clip ? (clip.Name, clip.Length) : default);
        Assert.Null(cache.Load("damaged"));
        Assert.Null(cache.Load("missing"));

        int before = shelf.LoadCount;
        cache.Load("missing");
        cache.Load("damaged");
        Assert.Equal(0, shelf.LoadCount - before);

        cache.Load("sound/drum");
        cache.Load("missing");
        Assert.Equal(1 + loadsAgain, shelf.LoadCount - before);
    }

    private sealed class Shelf : ResourceProvider
    {
        public int LoadCount { get; private set; }

        protected override byte[]? Load(string name)
        {
            LoadCount++;
            return name switch
            {
                "missing" => null,
                "damaged" => "RIFF, but no sound"u8.ToArray(),
                _ => MakeWave(seconds: 0.5f),
            };
        }

        private static byte[] MakeWave(float seconds)
        {
            const int Rate = 8000;
            byte[] samples = new byte[(int)(Rate * seconds)];
            var file = new MemoryStream();
            var writer = new BinaryWriter(file);
            writer.Write("RIFF"u8);
            writer.Write(36 + samples.Length);
            writer.Write("WAVEfmt "u8);
            writer.Write(16);
            writer.Write((short)1);
            writer.Write((short)1);
            writer.Write(Rate);
            writer.Write(Rate);
            writer.Write((short)1);
            writer.Write((short)8);
            writer.Write("data"u8);
            writer.Write(samples.Length);
            writer.Write(samples);
            return file.ToArray();
        }
    }
}
