using System.Text;
using System.Text.Unicode;

namespace Velmora.Tools.StoryPackages;

/// <summary>The text files of a story, which the game reads as UTF-8.</summary>
internal static class StoryText
{
    /// <exception cref="InvalidDataException">The file has other letters than those of UTF-8; the message says in which line.</exception>
    public static string Read(string file)
    {
        byte[] bytes = File.ReadAllBytes(file);
        return bytes switch
        {
            [0xFE, 0xFF, .. var text] => Encoding.BigEndianUnicode.GetString(text),
            [0xFF, 0xFE, ..] => throw new InvalidDataException($"{file}:1: the file is saved as \"Unicode\", which is UTF-16. Save it as UTF-8."),
            _ when Utf8.IsValid(bytes) => Encoding.UTF8.GetString(bytes),
            _ => throw new InvalidDataException($"{file}:{FindLine(bytes)}: a letter here is not saved as UTF-8. Save the file as UTF-8."),
        };
    }

    private static int FindLine(ReadOnlySpan<byte> bytes)
    {
        int number = 1;
        foreach (Range line in bytes.Split((byte)'\n'))
        {
            if (!Utf8.IsValid(bytes[line]))
                break;

            number++;
        }

        return number;
    }
}
