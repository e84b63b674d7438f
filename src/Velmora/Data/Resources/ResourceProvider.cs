using System.Text;
using System.Text.Unicode;
using Velmora.Wire;

namespace Velmora.Data.Resources;

/// <summary>
/// Turns the names by which scripts, layouts and manifests call their files into bytes. One provider is installed at a
/// time, and everything that loads story content goes through it.
/// </summary>
public abstract class ResourceProvider
{
    /// <summary>What reads texts needs many times their length.</summary>
    private const int LongestText = 32 << 20;

    static ResourceProvider() => GameLoop.Resetting += () => Provider = null;

    /// <summary>The installed provider; none finds nothing. One that gives way closes its files.</summary>
    public static ResourceProvider? Provider
    {
        get;
        set
        {
            if (field != value)
                (field as IDisposable)?.Dispose();

            field = value;
        }
    }

    /// <summary>The bytes of a resource, or none when it is missing.</summary>
    public static byte[]? LoadBytes(string? name) => string.IsNullOrEmpty(name) ? null : Provider?.Load(name);

    /// <summary>A resource as text: UTF-8, or UTF-16 when it begins with the mark FE FF.</summary>
    public static string? LoadText(string? name) => LoadBytes(name) switch
    {
        null => null,
        { Length: > LongestText } => throw new InvalidDataException($"\"{name}\" is too long for a text."),
        [0xEF, 0xBB, 0xBF, .. var text] => Encoding.UTF8.GetString(text),
        [0xFE, 0xFF, .. var text] => Encoding.BigEndianUnicode.GetString(text),
        var text => ReadUtf8(name!, text),
    };

    /// <summary>The translation of the story's texts; none where they are read as they were written.</summary>
    public static StoryTexts? LoadTranslation() => LoadText(StoryTexts.FileName) is { } text ? StoryTexts.Read(text) : null;

    /// <summary>Whether there is such a resource, damaged or not.</summary>
    public static bool Has(string? name) => !string.IsNullOrEmpty(name) && Provider?.Knows(name) == true;

    /// <summary>Somebody cannot use what a resource holds. If its file is damaged it goes, so that the next start fetches it anew.</summary>
    public static void Distrust(string? name)
    {
        if (!string.IsNullOrEmpty(name))
            Provider?.Check(name);
    }

    private static string ReadUtf8(string name, byte[] text)
    {
        if (!Utf8.IsValid(text))
            Log.Mistake($"{name}: some letters cannot be read, for the file is not saved as UTF-8.");

        return Encoding.UTF8.GetString(text);
    }

    /// <summary>Lets go of a damaged file that can be fetched anew.</summary>
    protected virtual void Check(string name)
    {
    }

    /// <summary>Whether there is a resource of a name.</summary>
    protected virtual bool Knows(string name) => Load(name) is not null;

    /// <summary>The bytes of a resource that has a name, or none when it is missing.</summary>
    protected abstract byte[]? Load(string name);
}
