using Velmora.Wire;

namespace Velmora.Tests.Server;

public sealed class WireValueTests
{
    private static readonly WireValue Batch = WireValue.List(
    [
        WireValue.Map(("id", "050004"), ("data", null), ("path", "a/b \"c\"\u3000\v"), ("new", true)),
        WireValue.Map(("id", "050001"), ("ids", WireValue.List([-1, 70000])), ("none", WireValue.List(Array.Empty<int>()))),
    ]);

    [Fact]
    public void A_batch_is_shown_in_readable_form() => Assert.Equal(
        """[ { "id" : "050004", "data" : null, "path" : "a\/b \"c\"\u3000\u000B", "new" : true }, { "id" : "050001", "ids" : [ -1, 70000 ], "none" : [] } ]""",
        Batch.ToString());

    [Fact]
    public void What_is_written_is_read_again() =>
        Assert.Equal(Batch.ToString(), WireFormat.Read(WireFormat.Write(Batch)).ToString());

    [Theory]
    [InlineData("")]
    [InlineData("C0C0")]
    [InlineData("A5616263")]
    [InlineData("DDFFFFFFFF")]
    [InlineData("DFFFFFFFFF")]
    [InlineData("CFFFFFFFFFFFFFFFFF")]
    [InlineData("C403010203")]
    [InlineData("82A16101A16102")]
    [InlineData("81CD010001")]
    [InlineData("81FF01")]
    [InlineData("81C001")]
    public void Damaged_messages_are_refused(string bytes) =>
        Assert.Throws<FormatException>(() => WireFormat.Read(Convert.FromHexString(bytes)));

    [Fact]
    public void Nesting_without_end_is_refused() =>
        Assert.Throws<FormatException>(() => WireFormat.Read(Enumerable.Repeat((byte)0x91, 100_000).ToArray()));

    [Fact]
    public void Values_without_end_are_refused() =>
        Assert.Throws<FormatException>(() => WireFormat.Read(Convert.FromHexString("DD00100000" + new string('0', 2 << 20))));

    [Fact]
    public void Only_the_kind_asked_for_is_read()
    {
        WireValue[] values = [WireValue.Nil, true, 3, 2.9, 5_000_000_000, "3", WireValue.List(Array.Empty<string>()), WireValue.Map()];

        Assert.Equal([3, 2], Readable(values, value => value.AsInt()));
        Assert.Equal([null, "3"], Readable(values, value => value.AsText()));
        Assert.Equal([true], Readable(values, value => value.AsBool()));
        Assert.Equal(2, Readable(values, value => value.AsList()).Count);
        Assert.Single(Readable(values, value => value.AsMap()));
    }

    private static List<T> Readable<T>(IEnumerable<WireValue> values, Func<WireValue, T> read)
    {
        List<T> results = [];
        foreach (WireValue value in values)
        {
            try
            {
                results.Add(read(value));
            }
            catch (FormatException)
            {
            }
        }

        return results;
    }
}
