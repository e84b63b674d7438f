/*
 * Checks that story records keep their content through binary files and through server answers.
 * Two tests write a record to a memory stream, set it back to the start and read it into a fresh
 * object; the other unpacks an answer and looks for its effect in the master data.
 */
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.Tests;
using Velmora.Wire;

namespace Velmora.Tests.Data.Master;

/// <summary>Records of stories, in files and answers.</summary>
public sealed class PlovraRecordTests : EngineTest
{
    [Fact]
    public void A_table_of_stories_comes_back_from_its_file()
    {
        var file = new MemoryStream();
        // The second story leaves most of its members unset, so defaults have to survive the file
        // as well.
        var table = new PlovraMaster { PlovraList = { [3] = new() { PlovraId = 3, Serial = 2, PackageName = "a.story", title = "A" }, [4] = new() { PlovraId = 4, title = "B" } } };
        table.Write(new BinaryWriter(file));
        file.Position = 0;

        var loaded = new PlovraMaster();
        loaded.Read(new BinaryReader(file));
        Assert.Equivalent(table, loaded, strict: true);
    }

    [Fact]
    public void A_title_brings_its_story_along()
    {
        // Unpacking the entry also hands the nested story to the manager, which therefore has to
        // exist first.
        Make<MasterDataManager>();
        PlovraTitleEntry entry = PlovraTitleEntry.Unpack(WireValue.Map(
            ("title", "New"), ("pmd", WireValue.Map(("plovra_id", 5), ("package_name", "b.story")))));
        Assert.Equal(("New", 5), (entry.Title, entry.PlovraId));
        Assert.Equal("b.story", MasterDataManager.GetPlovraMasterData(5)!.PackageName);
    }

    [Fact]
    public void The_place_of_two_players_has_twenty_bytes()
    {
        var file = new MemoryStream();
        new UserScenarioSaveData { CommandID = 57, EpisodeID = 3, ChapterID = 2 }.Write(new BinaryWriter(file));
        // Eight fixed bytes come first, then three little-endian integers in the order command,
        // episode, chapter: 57 is 39 in hex.
        Assert.Equal("5178536101000000" + "390000000300000002000000", Convert.ToHexString(file.ToArray()));

        file.Position = 0;
        var loaded = new UserScenarioSaveData();
        loaded.Read(new BinaryReader(file));
        Assert.Equal((57, 3, 2), (loaded.CommandID, loaded.EpisodeID, loaded.ChapterID));
    }
}
