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

    [Fact]
    public void A_file_that_another_program_holds_is_neither_put_aside_nor_replaced()
    {
        var save = new UserPlovraSaveData(SavePath) { NickName = "Ada" };
        Assert.True(FileIOManager.WriteBinary(save));

        using (new FileStream(SavePath, FileMode.Open, FileAccess.Read, FileShare.None))
            Assert.False(FileIOManager.ReadBinary(new UserPlovraSaveData(SavePath)));

        Assert.False(FileIOManager.WriteBinary(new UserPlovraSaveData(SavePath)));
        FileIOManager.Delete(SavePath);

        var loaded = new UserPlovraSaveData(SavePath);
        Assert.True(FileIOManager.ReadBinary(loaded));
        Assert.Equal("Ada", loaded.NickName);
        Assert.True(FileIOManager.WriteBinary(loaded));
    }

    [Fact]
    public void A_file_that_cannot_be_deleted_counts_as_gone()
    {
        // Windows deletes nothing that is open.
        using FileStream open = File.Create(Path.Combine(folder, "open"));
        string undeletable = OperatingSystem.IsWindows() ? open.Name
            : OperatingSystem.IsMacOS() ? "/System/Library/CoreServices/SystemVersion.plist"
            : "/proc/version";
        Assert.True(FileIOManager.Exists(undeletable));
        FileIOManager.Delete(undeletable);
        Assert.False(FileIOManager.Exists(undeletable));
        Assert.False(FileIOManager.Read(undeletable, _ => { }));
    }

    [Fact]
    public void Every_damaged_file_is_kept()
    {
        foreach (string content in new[] { "one", "two", "three" })
        {
            File.WriteAllText(Path.Combine(folder, "save"), content);
            Assert.False(FileIOManager.Read(Path.Combine(folder, "save"), _ => throw new InvalidDataException()));
        }

        Assert.Equal(["one", "two", "three"], Directory.GetFiles(folder).Order().Select(File.ReadAllText));
    }
}
