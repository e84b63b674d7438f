using System.Buffers.Binary;
using System.IO.Hashing;
using Velmora.Data.Resources.Images;
using Velmora.Engine.Drawing;

namespace Velmora.Tests.Data.Resources;

/// <summary>One small picture for each format: red and green in the first row, blue and half-transparent white in the second.</summary>
public sealed class PictureFormatTests
{
    private const string Picture = "FF0000FF 00FF00FF / 0000FFFF FFFFFF80";
    private const string Opaque = "FF0000FF 00FF00FF / 0000FFFF FFFFFFFF";

    [Theory]
    [InlineData(32, 2, 0x08, "0000FFFF 00FF00FF FF0000FF FFFFFF80", Picture)]
    [InlineData(32, 2, 0x28, "FF0000FF FFFFFF80 0000FFFF 00FF00FF", Picture)]
    [InlineData(24, 2, 0x00, "0000FF 00FF00 FF0000 FFFFFF", Opaque)]
    [InlineData(24, 10, 0x00, "01 0000FF 00FF00 01 FF0000 FFFFFF", Opaque)]
    [InlineData(24, 10, 0x00, "82 0000FF 80 00FF00", "FF0000FF FF0000FF / FF0000FF 00FF00FF")]
    public void Tga(byte depth, byte type, byte descriptor, string pixels, string expected)
    {
        byte[] file = [3, 0, type, 0, 0, 0, 0, 0, 0, 0, 0, 0, 2, 0, 2, 0, depth, descriptor, .. "id?"u8, .. Bytes(pixels)];

        Assert.True(TgaDecoder.IsTga(file));
        Assert.Equal(expected, Show(TgaDecoder.Load(file)));
        Assert.Throws<InvalidDataException>(() => TgaDecoder.Load(file[..^1]));
    }

    [Theory]
    [InlineData(0x1907, "FF0000 00FF00 0000 0000FF FFFFFF 0000", Opaque)]
    [InlineData(0x1908, "FF0000FF 00FF00FF 0000FFFF FFFFFF80", Picture)]
    [InlineData(0x8D62, "00F8 E007 1F00 FFFF", Opaque)]
    [InlineData(0x8056, "0FF0 0F0F FF00 F8FF", "FF0000FF 00FF00FF / 0000FFFF FFFFFF88")]
    [InlineData(0x83F1, "00F8 1F00 04 01 0000", "FF0000FF 0000FFFF / 0000FFFF FF0000FF")]
    [InlineData(0x83F3, "FF80 080000000000 00F8 1F00 04 01 0000", "FF0000FF 0000FF80 / 0000FFFF FF0000FF")]
    [InlineData(0x8D64, "F00000 00 0000 0000", "FF0202FF FF0202FF / FF0202FF FF0202FF")]
    [InlineData(0x9274, "1CCBD677CA2F954F", "CD5667FF CCCCBBFF / CD5667FF DD6677FF")]
    [InlineData(0x9274, "B5149F82D117F58C", "39FF06FF 39FF06FF / 39FF06FF 6CC117FF")]
    [InlineData(0x9274, "7980F9AB27882786", "F3816DFF CC6A84FF / B77058FF 90596EFF")]
    [InlineData(0x9276, "F4DD85CD11110003", "8D741AFF 00000000 / FFFFEEFF F7DE84FF")]
    [InlineData(0x9278, "3135650938ABD2B7 F4DD85CD11110003", "95731E10 DEBC6737 / FFFFF21C FFFEA937")]
    [InlineData(0x8C02, "AA95A0A0841094B3 B4A450002412B4B1 AA565B6A941873EB AF5E55001418F6F1", "818B84AC 628A83AC / 69936B74 49926B74")]
    [InlineData(0x8C03, "AA95A0A0841094B3 B4A450002412B4B1 AA565B6A941873EB AF5E55001418F6F1", "4E564A22 91AAA6FF / 9EC7A3FF 39744A22")]
    [InlineData(0x8058, "FF0000FF 00FF00FF 0000FFFF FFFFFF80", "none")]
    public void Ktx(int format, string pixels, string expected)
    {
        byte[] file = MakeKtx(format, 2, 2, Bytes(pixels));

        Assert.Equal(expected, Show(KtxDecoder.Load(file)));

        if (expected != "none")
            Assert.Throws<InvalidDataException>(() => KtxDecoder.Load(file[..^1]));
    }

    /// <summary>What a block shows depends on its neighbours, so all pixels count. Their sums are those of another decoder.</summary>
    [Theory]
    [InlineData(0x8C00, 64, 16, "8B2C0B0C")]
    [InlineData(0x8C01, 32, 128, "BCC313CB")]
    [InlineData(0x8C02, 16, 64, "77271EB1")]
    [InlineData(0x8C03, 128, 32, "C8860519")]
    [InlineData(0x8C02, 24, 32, "none")]
    public void Ktx_in_blocks_that_need_each_other(int format, int width, int height, string expected)
    {
        byte[] blocks = new byte[width * height / (format is 0x8C01 or 0x8C03 ? 4 : 2)];
        new Random(1).NextBytes(blocks);
        Texture? texture = KtxDecoder.Load(MakeKtx(format, width, height, blocks));

        Assert.Equal(expected, texture is null ? "none" : $"{Crc32.HashToUInt32(Bytes(string.Concat(AllPixels()))):X8}");

        IEnumerable<string> AllPixels() =>
            Enumerable.Range(0, width * height).Select(i => Show(texture, i % width, i / width));
    }

    [Fact]
    public void Ktx_holds_all_sizes_of_a_picture()
    {
        Texture texture = KtxDecoder.Load(MakeKtx(0x1907, 3, 2, new byte[24], Bytes("102030 00")))!;
        Assert.Equal((3, 2, 2, TextureFormat.Rgb24), (texture.Width, texture.Height, texture.LevelCount, texture.Format));
    }

    [Theory]
    [InlineData(0x41, 32, "FF0000 FF00 FF FF000000", "0000FFFF 00FF00FF FF0000FF FFFFFF80", Picture)]
    [InlineData(0x41, 32, "FF FF00 FF0000 FF000000", "FF0000FF 00FF00FF 0000FFFF FFFFFF80", Picture)]
    [InlineData(0x40, 32, "FF0000 FF00 FF 0", "0000FF00 00FF0000 FF000000 FFFFFF00", Opaque)]
    [InlineData(0x40, 24, "FF0000 FF00 FF 0", "0000FF 00FF00 FF0000 FFFFFF", Opaque)]
    [InlineData(0x40, 16, "F800 07E0 1F 0", "00F8 E007 1F00 FFFF", Opaque)]
    [InlineData(0x41, 16, "0F00 F0 0F F000", "00FF F0F0 0FF0 FF8F", "FF0000FF 00FF00FF / 0000FFFF FFFFFF88")]
    [InlineData(0x20000, 8, "FF 0 0 0", "00 40 80 FF", "FFFFFF00 FFFFFF40 / FFFFFF80 FFFFFFFF")]
    [InlineData(0x20002, 8, "FF 0 0 0", "00 40 80 FF", "none")]
    [InlineData(0x41, 16, "7C00 03E0 1F 8000", "0000 0000 0000 0000", "none")]
    public void Dds(int flags, int bits, string masks, string pixels, string expected)
    {
        byte[] file = MakeDds(flags, "", bits, masks, Bytes(pixels));

        Assert.Equal(expected, Show(DdsDecoder.Load(file)));

        if (expected != "none")
            Assert.Throws<InvalidDataException>(() => DdsDecoder.Load(file[..^1]));
    }

    [Theory]
    [InlineData("DXT1", "00F8 1F00 04 01 0000", "FF0000FF 0000FFFF / 0000FFFF FF0000FF")]
    [InlineData("DXT5", "FF80 080000000000 00F8 1F00 04 01 0000", "FF0000FF 0000FF80 / 0000FFFF FF0000FF")]
    [InlineData("dxt1", "00F8 1F00 04 01 0000", "none")]
    public void Dds_in_blocks(string code, string pixels, string expected) =>
        Assert.Equal(expected, Show(DdsDecoder.Load(MakeDds(4, code, 0, "0 0 0 0", Bytes(pixels)))));

    [Theory]
    [InlineData(-1, 2, 2)]
    [InlineData(1, 1, 1)]
    [InlineData(9, 1, 1)]
    public void The_largest_sizes_of_a_dds_picture_can_be_left_out(int skipped, int width, int levels)
    {
        byte[] file = MakeDds(0x40, "", 24, "FF0000 FF00 FF 0", new byte[15]);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(8), 0x20000);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(28), 2);
        Texture texture = DdsDecoder.Load(file, skipped)!;
        Assert.Equal((width, levels), (texture.Width, texture.LevelCount));
    }

    private static byte[] MakeKtx(int format, int width, int height, params byte[][] levels)
    {
        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        writer.Write([0xAB, 0x4B, 0x54, 0x58, 0x20, 0x31, 0x31, 0xBB, 0x0D, 0x0A, 0x1A, 0x0A]);

        foreach (int word in new[] { 0x04030201, 0, 0, 0, format, 0, width, height, 0, 0, 1, levels.Length, 4, 0 })
            writer.Write(word);

        foreach (byte[] level in levels)
        {
            writer.Write(level.Length);
            writer.Write(level);
        }

        return file.ToArray();
    }

    private static byte[] MakeDds(int flags, string code, int bits, string masks, byte[] pixels)
    {
        byte[] file = new byte[128 + pixels.Length];
        "DDS "u8.CopyTo(file);
        Put(4, 124);
        Put(12, 2);
        Put(16, 2);
        Put(80, flags);
        System.Text.Encoding.ASCII.GetBytes(code).CopyTo(file, 84);
        Put(88, bits);
        int at = 92;
        foreach (string mask in masks.Split(' '))
        {
            Put(at, Convert.ToInt32(mask, 16));
            at += 4;
        }

        pixels.CopyTo(file, 128);
        return file;

        void Put(int offset, int value) => BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(offset), value);
    }

    private static byte[] Bytes(string hex) => Convert.FromHexString(hex.Replace(" ", ""));

    private static string Show(Texture? texture) => texture is null
        ? "none"
        : $"{Show(texture, 0, 0)} {Show(texture, 1, 0)} / {Show(texture, 0, 1)} {Show(texture, 1, 1)}";

    private static string Show(Texture texture, int x, int y)
    {
        Color color = texture[x, y];
        return string.Concat(new[] { color.R, color.G, color.B, color.A }.Select(channel => $"{(int)MathF.Round(channel * 255):X2}"));
    }
}
