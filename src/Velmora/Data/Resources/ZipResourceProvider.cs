using System.IO.Compression;
using System.IO.Hashing;
using System.Text;
using Velmora.Data.Resources.Packs;
using Velmora.LocalServer.Stories;

namespace Velmora.Data.Resources;

/// <summary>Serves a whole story from one zip archive, as the authoring tool's preview sends it.</summary>
public sealed class ZipResourceProvider : ResourceProvider, IDisposable
{
    private readonly ZipArchive archive;

    /// <summary>Opens an archive on the disk; a file that is none is an error.</summary>
    /// <param name="path">The archive.</param>
    /// <param name="language">The story is told in this one, if it can be: what lies in the language's folder stands for the rest.</param>
    public ZipResourceProvider(string path, string language = "")
        : this(PackageFile.Open(path)) => Language = language;

    /// <summary>Opens an archive, and closes the stream with the provider.</summary>
    public ZipResourceProvider(Stream data)
    {
        try
        {
            archive = new ZipArchive(data, ZipArchiveMode.Read, leaveOpen: false, Encoding.UTF8);
        }
        catch
        {
            data.Dispose();
            throw;
        }
    }

    private string Language { get; } = "";

    public void Dispose() => archive.Dispose();

    protected override bool Knows(string name) => Find(name) is not null;

    /// <summary>The first entry of the name, whatever the case of its letters; none, and a line in the log, when it is damaged.</summary>
    protected override byte[]? Load(string name)
    {
        if (Find(name) is not { } entry)
            return null;

        try
        {
            using Stream content = entry.Open();
            byte[] bytes = Unpacking.ReadExactly(content, entry.Length);
            if (Crc32.HashToUInt32(bytes) != entry.Crc32)
                throw new InvalidDataException("Its checksum is wrong.");

            return AssetPackReader.Unpack(name, bytes, out _);
        }
        catch (Exception error) when (error is IOException or InvalidDataException or NotSupportedException)
        {
            Log.Error($"\"{name}\" is damaged in its package: {error.Message}");
            return null;
        }
    }

    private ZipArchiveEntry? Find(string name) => (Language.Length > 0 ? FindEntry($"{Language}/{name}") : null) ?? FindEntry(name);

    private ZipArchiveEntry? FindEntry(string name) =>
        archive.Entries.FirstOrDefault(entry => entry.FullName.Equals(name, StringComparison.OrdinalIgnoreCase));
}
