using Velmora.Data.User;

namespace Velmora.Tests.Data.User;

public sealed class FileIOManagerTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("velmora-saves-").FullName;

    private string SavePath => Path.Combine(folder, "gsdata", "0", "dm", "7");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_story_save_keeps_its_place_and_form_on_the_disk()
    {
        var save = new UserPlovraSaveData(SavePath) { PlovraId = 7, NickName = "Zoé", IsDirty = true };
        Assert.True(FileIOManager.WriteBinary(save));
        Assert.Equal("5178536101000000" + "07000000" + "045A6FC3A9" + "01" + "00", Convert.ToHexString(File.ReadAllBytes(SavePath)));

        var loaded = new UserPlovraSaveData(SavePath);
        Assert.True(FileIOManager.ReadBinary(loaded));
        Assert.Equivalent(save, loaded, strict: true);
    }

    [Fact]
    public void A_save_that_cannot_be_written_leaves_the_last_one_whole()
    {
        Assert.True(FileIOManager.WriteBinary(new UserPlovraSaveData(SavePath) { NickName = "Ada" }));
        byte[] before = File.ReadAllBytes(SavePath);

        Assert.False(FileIOManager.WriteBinary(new UserPlovraSaveData(SavePath) { NickName = "Eve", Version = null! }));
        Assert.False(FileIOManager.Write(Path.Combine(SavePath, "below a file"), [1]));
        Assert.Equal(before, File.ReadAllBytes(SavePath));
    }

    [Theory]
    [InlineData("5178536102000000", false)] // a version of the future
    [InlineData("5178536200000000", false)] // another kind of file
    [InlineData("51785361010000000700", false)] // cut off
    [InlineData("5178536101000000070000000000" + "00", true)]
    public void Files_that_are_no_saves_are_refused_and_kept_aside(string content, bool isSave)
    {
        Assert.False(FileIOManager.ReadBinary(new UserPlovraSaveData(SavePath)));

        Assert.True(FileIOManager.Write(SavePath, Convert.FromHexString(content)));
        Assert.Equal(isSave, FileIOManager.ReadBinary(new UserPlovraSaveData(SavePath)));
        Assert.Equal(content, Convert.ToHexString(File.ReadAllBytes(isSave ? SavePath : SavePath + ".broken")));
    }
}
