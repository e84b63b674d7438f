/*
 * Checks the pack format from both ends: AssetPackWriter builds packs in memory and
 * AssetPackReader takes them apart. Pack joins the two for most tests, always with the same file
 * name. The tests cover round trips, the exact bytes, the state of a reader before and after
 * closing, damaged input and the typed meta values.
 */
using System.Text;
using Velmora.Data.Resources.Packs;

namespace Velmora.Tests.Data.Resources;

public sealed class AssetPackTests
{
    /// <summary>
    /// Repeated text gives Deflate something to shrink. The 8700 bytes are cut to 8192 so that a
    /// chunk of 4096 divides them evenly.
    /// </summary>
    private static readonly byte[] Data = Encoding.UTF8.GetBytes(string.Concat(Enumerable.Repeat("The lamps go out one by one. ", 300)))[..8192];

    /// <summary>
    /// Chunks of 4096 fit twice, while chunks of 5000 leave a shorter last one of 3192 bytes.
    /// </summary>
    [Theory]
    [InlineData(DataCompression.Raw, DataEncryption.Unencrypted, 0)]
    [InlineData(DataCompression.Raw, DataEncryption.SimpleXor, 4096)]
    [InlineData(DataCompression.Raw, DataEncryption.Unencrypted, 5000)]
    [InlineData(DataCompression.Deflate, DataEncryption.SimpleXor, 0)]
    public void A_file_comes_out_as_it_went_in(DataCompression compression, DataEncryption encryption, int chunkSize)
    {
        var writer = new AssetPackWriter
        {
            Compression = compression,
            HeaderEncryption = encryption,
            ChunkSize = chunkSize,
            Meta = new Dictionary<string, string> { ["loop"] = "True", ["título"] = "é" },
        };

        byte[]? data = AssetPackReader.Unpack("story", Pack(writer, Data), out AssetPackReader.Entry? entry);

        Assert.Equal(Data, data);
        Assert.Equal("lámpara.txt", entry!.Name);
        Assert.Equal("é", entry.Meta["título"]);
        Assert.True(entry.VerifyCrc(data));
        // Leaving out one byte has to break the checksum.
        Assert.False(entry.VerifyCrc(data.AsSpan(1)));
    }

    [Fact]
    public void The_layout_of_a_pack_is_fixed()
    {
        byte[] pack = Pack(new AssetPackWriter(), "123456789"u8.ToArray());
        pack[13] = 0; // the seed is drawn at random, and unused here

        // Numbers are little-endian. The first row is 16 bytes long and gives 2C, or 44, as the
        // length of the two rows after it, 26 and 18 bytes; the data follows. The name counts 12
        // bytes for 11 letters because á takes two in UTF-8, and 2639F4CB is the CRC-32 of the
        // nine digits.
        Assert.Equal(
            "51414450" + "0100" + "01" + "00" + "2C000000" + "00" + "00" + "0000"
            + "0C00" + "6CC3A16D706172612E747874" + "09000000" + "2639F4CB" + "00" + "00" + "0100"
            + "00000000" + "09000000" + "09000000" + "2639F4CB" + "0000"
            + "313233343536373839",
            Convert.ToHexString(pack));
    }

    [Fact]
    public void A_pack_tells_what_it_was_made_for_until_it_is_closed()
    {
        var reader = new AssetPackReader();
        Assert.True(reader.Open(Pack(new AssetPackWriter { DataEncryption = DataEncryption.SimpleXor }, Data)));
        Assert.Equal((TargetPlatform.Universal, FileType.Unknown), (reader.TargetPlatform, reader.FileType));
        Assert.Equal(DataEncryption.SimpleXor, reader.GetEntry()!.DataEncryption);
        Assert.Equal(Data, reader.ReadData());

        reader.Close();
        // Closing drops the entry and the details of the pack, and asking afterwards gives NotSet
        // and an error text instead of an exception.
        Assert.Null(reader.GetEntry());
        Assert.Equal((TargetPlatform.NotSet, "invalid reader"), (reader.TargetPlatform, reader.Error));
    }

    [Fact]
    public void What_is_no_pack_is_handed_on_and_a_damaged_pack_is_none()
    {
        byte[] pack = Pack(new AssetPackWriter { Compression = DataCompression.Deflate }, Data);

        // Data that is no pack comes back as the same array, not a copy, and empty input stays
        // empty instead of turning into null.
        Assert.Same(Data, AssetPackReader.Unpack("plain", Data, out _));
        Assert.Empty(AssetPackReader.Unpack("empty", [], out _)!);

        // Every cut and every flipped byte must end in data or in nothing, never in an error.
        for (int i = 16; i < pack.Length; i++)
        {
            // With its first 16 bytes intact, the rest is still taken for a pack, so a cut gives
            // null and is not handed on as plain data.
            Assert.Null(AssetPackReader.Unpack("cut", pack[..i], out _));

            // A fresh copy each time keeps the damage to one byte. The result is not checked; the
            // call just must not throw.
            byte[] flipped = [.. pack];
            flipped[i] ^= 0x80;
            AssetPackReader.Unpack("flipped", flipped, out _);
        }
    }

    [Fact]
    public void A_header_may_end_before_its_meta_values()
    {
        byte[] pack = Pack(new AssetPackWriter(), Data);
        // Byte 8 holds the low part of the header length, enough for a header this short. The end
        // has to be worked out before the length is lowered.
        int end = 16 + pack[8];
        pack[8] -= 2;

        // The last two header bytes are cut out to match the lowered length, and the data moves up
        // behind the shorter header.
        Assert.Equal(Data, AssetPackReader.Unpack("short", [.. pack[..(end - 2)], .. pack[end..]], out _));
    }

    [Fact]
    public void Meta_values_are_read_by_their_type()
    {
        var meta = new AssetMeta(new Dictionary<string, string> { ["loop"] = " true", ["gain"] = "0.5", ["empty"] = "" });

        Assert.True(meta.GetBool("loop", false));
        Assert.Equal(0.5f, meta.GetFloat("gain", 1));
        // Keys are case-sensitive, so "Loop" is missing and gives the default.
        Assert.Equal(7, meta.GetInt("Loop", 7));
        Assert.Equal("", meta.GetString("empty", "other"));
        // The default stands in for a missing key, not for a value that cannot be read as a
        // number.
        Assert.Throws<FormatException>(() => meta.GetInt("loop", 7));
        Assert.False(new AssetMeta(null).Has("loop"));
    }

    /// <summary>
    /// The á in the name makes each pack carry a name beyond ASCII.
    /// </summary>
    private static byte[] Pack(AssetPackWriter writer, byte[] data)
    {
        var stream = new MemoryStream();
        writer.Write(stream, "lámpara.txt", data);
        return stream.ToArray();
    }
}
