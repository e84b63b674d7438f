/*
 * Pins down the edge cases of small extension methods on dictionaries, lists, stacks, numbers and
 * paths. Each test calls them on plain collections or strings and shares no state with the others.
 */
namespace Velmora.Tests.Core.Util;

public sealed class CommonExtensionTests
{
    [Fact]
    public void Entries_are_taken_over_renamed_and_listed()
    {
        Dictionary<string, int> stock = new() { ["oil"] = 1, ["wick"] = 2 };

        stock.AddRangeNewOnly(new Dictionary<string, int> { ["oil"] = 9, ["glass"] = 3 });
        // The oil that was there keeps its 1 instead of taking 9, while glass is new and comes in.
        Assert.Equal((1, 3), (stock["oil"], stock["glass"]));

        stock.AddRangeOverride(new Dictionary<string, int> { ["oil"] = 9 });
        // The new name is already taken: wick loses its 2 to the 9 that oil brings along.
        stock.RenameKey("oil", "wick");
        Assert.Equal([("glass", 3), ("wick", 9)], stock.Select(entry => (entry.Key, entry.Value)).Order());
        Assert.Throws<KeyNotFoundException>(() => stock.RenameKey("oil", "wick"));
        // Asking for no keys at all gives false, not true.
        Assert.Equal((true, false), (stock.ContainsKeys(["oil", "glass"]), stock.ContainsKeys([])));

        Dictionary<string, List<string>> shelves = [];
        // The null is refused before a list for "low" is made, which is why a single shelf remains
        // below.
        Assert.Equal((true, true, false), (shelves.AddToList("top", "tea"), shelves.AddToList("top", "tin"), shelves.AddToList("low", null)));
        Assert.Equal(["tea", "tin"], Assert.Single(shelves).Value);
    }

    [Fact]
    public void A_walk_ends_with_the_first_item_that_fits()
    {
        List<int> seen = [];
        new[] { 1, 2, 3, 4 }.ForEachUntil(number =>
        {
            seen.Add(number);
            return number == 3;
        });
        Assert.Equal([1, 2, 3], seen);
    }

    [Fact]
    public void An_empty_stack_gives_the_default()
    {
        var stack = new Stack<int>([7]);
        // The first peek leaves the 7 for the pop, and the two calls after it find the stack
        // empty.
        Assert.Equal([7, 7, 0, 0], [stack.PeekOrDefault(0), stack.PopOrDefault(0), stack.PopOrDefault(0), stack.PeekOrDefault(0)]);
    }

    [Theory]
    [InlineData(999, "999")]
    [InlineData(-1234567, "-1,234,567")]
    [InlineData(0, "0")]
    public void Thousands_are_set_apart(int number, string text) => Assert.Equal(text, number.FormatThousands());

    /// <summary>
    /// A dot in a folder name, as in v1.2, does not start an extension.
    /// </summary>
    [Theory]
    [InlineData("img/boat.old.png", "img/boat.old")]
    [InlineData("v1.2/boat", "v1.2/boat")]
    [InlineData("boat.png", "boat")]
    public void Only_the_last_extension_of_the_file_is_cut_off(string path, string expected) =>
        Assert.Equal(expected.Replace('/', Path.DirectorySeparatorChar), path.PathWithoutExtension().Replace('/', Path.DirectorySeparatorChar));
}
