using System.Text;
using Velmora.Data.Resources.Packs;

namespace Velmora.Tests.Stories;

/// <summary>
/// A story that uses a file of every kind, each of which is damaged in turn. Whatever is wrong with it, a message names the file,
/// and neither the time nor the memory that it takes goes beyond its own size.
/// </summary>
public sealed class DamagedFilesTests : PlayTest
{
    private const string Script = """
        background(pier)
        @hero enter
        canvas_add(boat, pier)
        canvas_animation(boat, rise.xml, false)
        bgm(waves)
        se(bell)
        () One.
        """;

    private const string Stage = """
        <canvas w="828" h="1472"><layer name="sky" camera="background"/><include path="more.xml"/>
        <node name="pier"><image path="pier.png" w="9" h="9"/><image path="rail.tga" w="9" h="9"/></node>
        <node name="hero"><dragonbones path="hero_ske.json" armature="hero"/></node></canvas>
        """;

    private const string Skeleton = """
        {"frameRate": 10, "armature": [{"name": "hero",
        "bone": [{"name": "root"}], "animation": [{"name": "wave", "duration": 10}]}]}
        """;

    public DamagedFilesTests()
    {
        Files["pier.png"] = Files["rail.tga"] = [0, 0, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0, 1, 0, 32, 0, 9, 9, 9, 9];
        Files["waves"] = Files["bell"] = MakeWave(channels: 1, rate: 44100);
        Files["stage.xml"] = Encoding.UTF8.GetBytes(Stage);
        Files["/more.xml"] = "<canvas/>"u8.ToArray();
        Files["hero_ske.json"] = Encoding.UTF8.GetBytes(Skeleton);
        Files["hero_tex.json"] = """{"imagePath": "pier.png"}"""u8.ToArray();
        Files["rise.xml"] = "<animation loop='false'><curve name='pos' type='vec2'><key t='1' y='9'/></curve></animation>"u8.ToArray();
    }

    /// <summary>The file, what is in it, and whether the story goes on.</summary>
    public static TheoryData<string, string, bool> Texts => new()
    {
        { "manifest.xml", "<manifest><episodes></manifest>", false },
        { "chapter1.txt", string.Concat(Enumerable.Repeat("if(exp:a==0)\n{\n", 1000)), false },
        { "stage.xml", $"<canvas w='828' h='1472'>{Nested("<node>", "</node>")}</canvas>", false },
        { "/more.xml", "<canvas><include path='more.xml'/></canvas>", false },
        { "rise.xml", "<animation loop='false'><curve name='pos' type='vec2'><key t='1e38'/></curve></animation>", true },
        { "rise.xml", "<animation loop='false'><curve name='pos' type='vec2'><key t='-1'/></curve></animation>", true },
        { "rise.xml", Nested("<animation>", "</animation>"), true },
        { "hero_ske.json", Skeleton.Replace("\"frameRate\": 10", "\"frameRate\": 0"), true },
        { "hero_ske.json", Skeleton.Replace("\"duration\": 10", "\"duration\": -5"), true },
        { "hero_ske.json", Skeleton.Replace("{\"name\": \"root\"}", "null, {\"name\": 5}, {\"name\": \"root\"}"), true },
        { "hero_ske.json", Nested("{\"armature\":[", "]}"), true },
        { "hero_tex.json", "{\"imagePath\": \"pier.png\"", true },
        { "canvas", Nested("<canvas>", ""), true },
        { "pier.png", "no picture", true },
        { "bell", "no sound", true },
    };

    [Fact]
    public void None_is_named_while_all_are_whole()
    {
        WriteStory(Script);
        ReadToTheEnd(goesOn: true);
        Assert.DoesNotContain(Logged, message => Files.Keys.Any(message.Contains));
    }

    [Theory]
    [MemberData(nameof(Texts))]
    public void Text_files(string name, string text, bool goesOn) => Play(name, Encoding.UTF8.GetBytes(text), goesOn);

    [Fact]
    public void A_picture_that_claims_to_be_much_larger_than_its_file() =>
        Play("pier.png", Convert.FromHexString("89504E470D0A1A0A0000000D4948445200004000000040000806000000EEE1D0F8000000084944415478DA030000000001"));

    [Fact]
    public void A_packed_picture_that_is_cut_off() =>
        Play("rail.tga", [0, 0, 10, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0x40, 0, 0x40, 32, 0, 0xFF, 1, 2, 3, 4]);

    [Theory]
    [InlineData(65535, 44100)]
    [InlineData(1, int.MaxValue)]
    [InlineData(1, 0)]
    public void A_sound_with_figures_beyond_reason(int channels, int rate) => Play("waves", MakeWave(channels, rate));

    [Fact]
    public void A_pack_whose_pieces_all_lie_in_the_same_place()
    {
        var file = new MemoryStream();
        new AssetPackWriter { Compression = DataCompression.Deflate }.Write(file, "bell", new byte[1 << 20]);
        byte[] pack = file.ToArray();

        // The header again, with its only piece many times over.
        const int HeaderStart = 16;
        int place = HeaderStart + 2 + "bell".Length + 4 + 4 + 1 + 1;
        byte[] piece = pack[(place + 2)..(place + 2 + 16)];
        byte[] all = [.. Enumerable.Repeat(piece, 60000).SelectMany(bytes => bytes)];
        byte[] bomb = [.. pack[..place], .. BitConverter.GetBytes((ushort)60000), .. all, .. pack[(place + 2 + 16)..]];
        BitConverter.GetBytes(BitConverter.ToInt32(pack, 8) + all.Length - piece.Length).CopyTo(bomb, 8);
        Play("bell", bomb);
    }

    [Fact]
    public void A_flipped_bit_in_the_package()
    {
        // A name of its own in the sound's bytes leads to them in the package.
        Files["bell"] = Encoding.UTF8.GetBytes("Here it begins: " + string.Concat(Enumerable.Range(0, 50)));
        WriteStory(Script);
        Damage(bytes =>
        {
            bytes[bytes.AsSpan().IndexOf("bell"u8) + 20] ^= 1;
            return bytes;
        });
        ReadToTheEnd(goesOn: true);
        Assert.Contains(Logged, message => message.Contains("\"bell\" is damaged in its package"));
    }

    private static string Nested(string open, string close) =>
        string.Concat(Enumerable.Repeat(open, 12_000)) + string.Concat(Enumerable.Repeat(close, 12_000));

    private static byte[] MakeWave(int channels, int rate)
    {
        const int Length = 1 << 18;
        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        writer.Write("RIFF----WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((ushort)channels);
        writer.Write(rate);
        writer.Write(0);
        writer.Write(0x0008_0001);
        writer.Write("data"u8);
        writer.Write(Length);
        writer.Write(new byte[Length]);
        return file.ToArray();
    }

    private void Play(string name, byte[] file, bool goesOn = true)
    {
        Files[name] = file;
        WriteStory(Script);
        ReadToTheEnd(goesOn);
        Assert.Contains(Logged, message => message.Contains(name));
    }

    private void ReadToTheEnd(bool goesOn)
    {
        OpenTitle();
        Reader.Press("Begin");
        if (goesOn)
            Reader.ReadUntil(() => Reader.Read.Contains(": One."));
        else
            Reader.Press("ok");

        Steps(4);
    }
}
