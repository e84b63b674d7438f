/*
 * Checks that length-delimited blocks written in a row by BinaryBlockIO can be read back one by
 * one, even where a callback reads too little or throws.
 */
using Velmora.Core.Util.Files;

namespace Velmora.Tests.Core.Util;

public sealed class BinaryBlockIOTests
{
    [Fact]
    public void A_list_survives_entries_that_are_read_in_part_or_fail()
    {
        var stream = new MemoryStream();
        var writer = new BinaryWriter(stream);

        foreach (int entry in new[] { 1, 2, 3 })
        {
            BinaryBlockIO.WriteBlock(writer, body =>
            {
                body.Write(entry);
                body.Write("more of entry " + entry);
            });
        }

        BinaryBlockIO.WriteBlock(writer, _ => { });
        // An empty body still leaves four zero bytes, its length.
        Assert.Equal(new byte[4], stream.ToArray()[^4..]);

        stream.Position = 0;
        var reader = new BinaryReader(stream);
        var seen = new List<int>();

        BinaryBlockIO.ReadBlock(reader, body => seen.Add(body.ReadInt32()));
        // The exception stays inside ReadBlock and the reader moves on to the third block, so 3 is
        // still read. A missing block, in contrast, throws to the caller.
        BinaryBlockIO.ReadBlock(reader, _ => throw new FormatException());
        BinaryBlockIO.ReadBlock(reader, body => seen.Add(body.ReadInt32()));
        BinaryBlockIO.ReadBlock(reader, _ => { });

        Assert.Equal([1, 3], seen);
        Assert.Throws<EndOfStreamException>(() => BinaryBlockIO.ReadBlock(reader, _ => { }));
    }
}
