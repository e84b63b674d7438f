using System.Text;

namespace Velmora.Engine.Tests;

/// <summary>A content folder in place of the game's, until the engine is reset after the test.</summary>
public sealed class ContentFolder
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("velmora-content-");

    public ContentFolder()
    {
        Resources.Folder = folder.FullName;
        GameLoop.Resetting += Delete;
    }

    public void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));

    public void Write(string path, byte[] bytes)
    {
        string file = Path.Combine(folder.FullName, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, bytes);
    }

    private void Delete()
    {
        GameLoop.Resetting -= Delete;
        folder.Delete(recursive: true);
    }
}
