/*
 * Checks the JSON form that JsonHelper gives to records and numbers, and that reading it restores
 * the same values. Text that cannot be read gives null instead of an exception, both for typed
 * records and for the tree.
 */
using System.Numerics;
using Velmora.Core.Util.Files;

namespace Velmora.Tests.Core.Util;

public sealed class JsonHelperTests
{
    private sealed class Placement
    {
        public string? name;
        public float alpha = 0.7f;
        public Vector3 position = new(1, 2, 3.5f);
        public float? time = null;

        public int count { get; set; }
    }

    [Fact]
    public void Records_are_written_by_name_with_numbers_that_show_a_fraction()
    {
        string json = JsonHelper.ToJson(new Placement { name = "灯 & <lamp>", count = 2 });

        // The property comes before the fields. 0.7f is widened to double and written with fifteen
        // digits, whole floats get a ".0" while the int does not, and nulls are written out.
        Assert.Equal(
            """{"count":2,"name":"灯 & <lamp>","alpha":0.699999988079071,"position":{"x":1.0,"y":2.0,"z":3.5},"time":null}""",
            json);

        Placement copy = JsonHelper.FromJson<Placement>(json)!;
        Assert.Equal(0.7f, copy.alpha);
        Assert.Equal(new Vector3(1, 2, 3.5f), copy.position);
        Assert.Equal(json, JsonHelper.ToJson(copy));
    }

    /// <summary>
    /// Fifteen digits are more than the nine that a float needs to come back unchanged, even at
    /// 1e20 or at the smallest normal value.
    /// </summary>
    [Theory]
    [InlineData(1, "1.0")]
    [InlineData(0.25f, "0.25")]
    [InlineData(16777216, "16777216.0")]
    [InlineData(1e20f, "1.00000002004088E+20")]
    [InlineData(-1.17549435E-38f, "-1.17549435082229E-38")]
    public void Single_precision_comes_back_exactly(float value, string text)
    {
        Assert.Equal($$"""{"a":{{text}}}""", JsonHelper.ToJson(new Dictionary<string, float> { ["a"] = value }));
        Assert.Equal(value, JsonHelper.FromJson<Dictionary<string, float>>($$"""{"a":{{text}}}""")!["a"]);
    }

    /// <summary>
    /// Missing, cut off, wrongly shaped and wrongly typed text all end the same way.
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("{")]
    [InlineData("[1]")]
    [InlineData("""{"a":"text"}""")]
    public void Text_that_does_not_fit_reads_as_nothing(string? text) =>
        Assert.Null(JsonHelper.FromJson<Dictionary<string, float>>(text));

    [Fact]
    public void Any_text_reads_as_a_tree()
    {
        Assert.Equal(3, (int?)JsonHelper.FromJson("""{"a":[1,{"b":3}]}""")?["a"]?[1]?["b"]);
        Assert.Null(JsonHelper.FromJson("{")?["a"]);
        // A key that comes twice spoils the whole document; neither value wins.
        Assert.Null(JsonHelper.FromJson("""{"a":1,"a":2}"""));
    }
}
