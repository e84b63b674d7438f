/*
 * Checks the reading and writing of CSV tables and property lists, and the packing of folders into
 * zip archives. CSV is tested in memory, while lists and archives go through files in a temporary
 * folder that Dispose removes after each test case. Most tests write something, read it back and
 * compare.
 */
using System.IO.Compression;
using Velmora.Core.Util.Files;
using Velmora.Core.Util.Tables;

namespace Velmora.Tests.Core.Util.Tables;

public sealed class TableTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("velmora");

    public void Dispose() => folder.Delete(recursive: true);

    /// <summary>
    /// A bare comma at the end opens no further cell, but a quoted empty one counts. In the last
    /// case the quote opens in mid-cell: comma and line break then belong to the text, and doubled
    /// quotes stand for one.
    /// </summary>
    [Theory]
    [InlineData("a,b\r\nc,d\n", "a|b/c|d")]
    [InlineData("a,b\nc,d", "a|b/c|d")]
    [InlineData("a,b,", "a|b")]
    [InlineData("\n", "")]
    [InlineData("x\"1,\n\"\"2\"\"\"y,\"\"", "x1,\n\"2\"y|")]
    public void Rows_are_read_with_their_quotes(string text, string expected) =>
        Assert.Equal(expected, string.Join('/', new CsvTable(text).Rows.Select(row => string.Join('|', row))));

    [Fact]
    public void A_changed_table_can_be_read_again()
    {
        var table = new CsvTable("\"say \"\"hi\"\"\",b\nc");
        table.AddRow(0);
        table.AddColumn(1);
        table.RemoveRow(-1);
        table.Rows[1][0] = "1,5";

        // Every cell is written in quotes, with quotes inside doubled, and short rows are filled
        // up to three columns. The 1,5 would fall into two cells without its quotes.
        Assert.Equal("\"say \"\"hi\"\"\",\"b\",\"\"\n\"1,5\",\"\",\"\"\n".ReplaceLineEndings(), table.ToString());
        Assert.Equal(table.Rows, new CsvTable(table.ToString()).Rows);
    }

    [Fact]
    public void A_property_list_comes_back_as_it_was_saved()
    {
        string path = Path.Combine(folder.FullName, "list.plist");
        var table = new Dictionary<string, object>
        {
            ["name"] = "Mira & Orrin",
            ["size"] = 1.5f,
            ["day"] = new DateTime(2026, 1, 31, 18, 5, 0, DateTimeKind.Utc),
            ["pages"] = new List<object> { 1, true, new Dictionary<string, object> { ["deep"] = -2 } },
        };

        Assert.True(PlistSerializer.SaveFile(path, table));
        // A null table is created by the load. One that exists is filled further, so the second
        // load adds its three pages to the first three.
        Dictionary<string, object>? read = null;
        Assert.True(PlistSerializer.LoadFile(path, ref read));
        Assert.Equivalent(table, read);

        // Lists that come twice are joined.
        Assert.True(PlistSerializer.LoadFile(path, ref read));
        Assert.Equal(6, ((List<object>)read!["pages"]).Count);
    }

    /// <summary>
    /// A wrong version, a root that is no dict and an unknown value element each make the load
    /// return false instead of throwing.
    /// </summary>
    [Theory]
    [InlineData("""<plist version="2.0"><dict/></plist>""")]
    [InlineData("""<plist version="1.0"><array/></plist>""")]
    [InlineData("""<plist version="1.0"><dict><key>a</key><colour/></dict></plist>""")]
    public void Other_documents_are_no_property_lists(string text)
    {
        Dictionary<string, object>? table = null;
        Assert.False(PlistSerializer.LoadText(text, ref table));
    }

    [Fact]
    public void Folders_are_packed_whole_or_by_extension()
    {
        string source = folder.CreateSubdirectory("story").FullName;
        Directory.CreateDirectory(Path.Combine(source, "deep"));
        File.WriteAllText(Path.Combine(source, "a.txt"), "a");
        File.WriteAllText(Path.Combine(source, "deep", "b.png"), "b");
        // The archive lies inside the folder that it packs, so it must leave itself out, also when
        // a former one is there to be replaced.
        string archive = Path.Combine(source, "all.zip");

        ZipUtility.zip(source, archive);
        Assert.Equal(["a.txt", "deep/", "deep/b.png"], NamesIn(archive));

        // Choosing by extension leaves out the entry of the folder "deep/", whereas excluding by
        // extension keeps it.
        ZipUtility.zip(source, archive, [".txt"], exclude: false);
        Assert.Equal(["a.txt"], NamesIn(archive));

        ZipUtility.zip(source, archive, [".txt"], exclude: true);
        Assert.Equal(["deep/", "deep/b.png"], NamesIn(archive));

        // The path that does not exist is passed over without an error.
        ZipUtility.zip([Path.Combine(source, "deep"), Path.Combine(source, "nothing")], archive);
        Assert.EndsWith("story/b.png", Assert.Single(NamesIn(archive)));
    }

    private static string[] NamesIn(string archive)
    {
        using ZipArchive zip = ZipFile.OpenRead(archive);
        // Sorting by ordinal makes the comparison independent of the order in the archive and of
        // the culture.
        return [.. zip.Entries.Select(entry => entry.FullName).Order(StringComparer.Ordinal)];
    }
}
