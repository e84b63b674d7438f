/*
 * Checks how paths are joined, split and confined to a folder, how bytes become text, and how
 * folders are deleted and files written. The tests on the disk work below a temporary folder of
 * their own, which Dispose removes through the same DeleteDirectory that one of them examines.
 * Path results are compared with forward slashes where the platform's separator could differ.
 */
using System.Text;
using Velmora.Core.Util.Files;

namespace Velmora.Tests.Core.Util;

public sealed class FileUtilityTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each test case, so no case sees the files of another.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("velmora-files-").FullName;

    public void Dispose() => FileUtility.DeleteDirectory(folder);

    /// <summary>
    /// Null parts are skipped, a separator is not doubled, and a rooted part such as /b discards
    /// what stands before it. No parts give an empty string.
    /// </summary>
    [Theory]
    [InlineData("a/b", "a", null, "b")]
    [InlineData("a/b", "a/", "b")]
    [InlineData("/b", "a", "/b")]
    [InlineData("")]
    public void Paths_join_the_parts_that_are_there(string expected, params string?[] parts) =>
        Assert.Equal(expected, FileUtility.CombinePath(parts)?.Replace('\\', '/'));

    /// <summary>
    /// A refused name makes the whole result null, not a path without that name. Backslashes and
    /// colons are refused on all platforms, also where a file name could hold them.
    /// </summary>
    [Theory]
    [InlineData("com.halvex.velmora", true)]
    [InlineData("d41d8cd98f00b204e9800998ecf8427e", true)]
    [InlineData("-12", true)]
    [InlineData("港の灯", true)]
    [InlineData(null, false)]
    [InlineData("", false)]
    [InlineData(" ", false)]
    [InlineData("..", false)]
    [InlineData("../../.bashrc", false)]
    [InlineData("/etc/passwd", false)]
    [InlineData("..\\up", false)]
    [InlineData("C:", false)]
    [InlineData("a\0b", false)]
    public void Names_from_outside_never_lead_out_of_their_folder(string? name, bool isPlain) =>
        Assert.Equal(isPlain ? Path.Combine("cache", "assets", name!) : null, FileUtility.CombineNames("cache", "assets", name));

    [Fact]
    public void Only_what_lies_inside_is_below_a_folder()
    {
        // The dots are resolved before the comparison, so a/../b counts as b inside the folder.
        Assert.True(FileUtility.IsBelow(folder, Path.Combine(folder, "a", "..", "b")));
        Assert.False(FileUtility.IsBelow(folder, Path.Combine(folder, "..", "b")));
        // Sharing the first letters is not enough: the match has to end at a separator. The folder
        // is not below itself either.
        Assert.False(FileUtility.IsBelow(folder, folder + "-other/b"));
        Assert.False(FileUtility.IsBelow(folder, folder));
    }

    /// <summary>
    /// StripExtension cuts at the last dot of the whole path, so dir.x/file becomes dir, but leaves
    /// a dot at the very start alone. Without a slash, GetDirectoryPart gives back tmp itself, yet
    /// nothing for c.txt.
    /// </summary>
    [Theory]
    [InlineData("a/b/c.txt", "a/b", "a/b/c")]
    [InlineData("c.txt", "", "c")]
    [InlineData("tmp", "tmp", "tmp")]
    [InlineData("dir.x/file", "dir.x", "dir")]
    [InlineData(".hidden", "", ".hidden")]
    public void Paths_split(string path, string directory, string withoutExtension)
    {
        Assert.Equal(directory, FileUtility.GetDirectoryPart(path));
        Assert.Equal(withoutExtension, FileUtility.StripExtension(path));
    }

    [Fact]
    public void Decrypted_text_loses_its_byte_mark_and_its_padding()
    {
        byte[] text = Encoding.UTF8.GetBytes("海 abc");
        // Zero bytes at the end are dropped, as block padding would leave them.
        Assert.Equal("海 abc", FileUtility.BytesToText([.. text, 0, 0, 0]));
        Assert.Equal("海 abc", FileUtility.BytesToText([0xEF, 0xBB, 0xBF, .. text]));
        // FE FF marks big-endian UTF-16, so the zero in 00 41 is half of the letter A and not
        // padding.
        Assert.Equal("A", FileUtility.BytesToText([0xFE, 0xFF, 0, 0x41]));
    }

    [Fact]
    public void A_folder_goes_with_its_write_protected_files_but_not_what_its_links_lead_to()
    {
        string outside = Path.Combine(folder, "outside", "kept.txt");
        string inside = Path.Combine(folder, "inside", "deep", "gone.txt");
        SafeFile.Write(outside, "x"u8);
        SafeFile.Write(inside, "x"u8);
        // Windows refuses to delete a read-only file until the attribute is cleared.
        File.SetAttributes(inside, FileAttributes.ReadOnly);
        // Deleting has to remove the link itself; following it would take kept.txt along.
        Directory.CreateSymbolicLink(Path.Combine(folder, "inside", "link"), Path.GetDirectoryName(outside)!);

        FileUtility.DeleteDirectory(Path.Combine(folder, "inside"));
        // A folder that does not exist is no error.
        FileUtility.DeleteDirectory(Path.Combine(folder, "missing"));

        Assert.Equal([outside], Directory.GetFiles(folder, "*", SearchOption.AllDirectories));
    }

    [Fact]
    public void A_write_that_fails_leaves_the_old_file_and_nothing_beside_it()
    {
        string path = Path.Combine(folder, "save");
        SafeFile.Write(path, "old"u8);

        // A folder in the place of the file makes the last step fail, after all bytes were written.
        string blocked = Path.Combine(folder, "blocked");
        Directory.CreateDirectory(Path.Combine(blocked, "inner"));
        Assert.ThrowsAny<SystemException>(() => SafeFile.Write(blocked, "new"u8));

        // GetFiles lists files and not folders, so "blocked" does not count, but a temporary file
        // left beside it would.
        Assert.Equal([path], Directory.GetFiles(folder));
        Assert.Equal("old", File.ReadAllText(path));
    }
}
