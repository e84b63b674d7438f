using System.Text;

namespace Velmora.Tests;

/// <summary>Reads what another process still writes. Windows refuses that to others, and keeps the process from writing meanwhile.</summary>
internal static class SharedFile
{
    public static byte[] ReadBytes(string path)
    {
        using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        using var bytes = new MemoryStream();
        file.CopyTo(bytes);
        return bytes.ToArray();
    }

    public static string ReadText(string path) => Encoding.UTF8.GetString(ReadBytes(path));
}
