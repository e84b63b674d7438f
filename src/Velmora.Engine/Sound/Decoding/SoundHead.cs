namespace Velmora.Engine.Sound.Decoding;

/// <summary>What can be said of a sound file by its first bytes.</summary>
public static class SoundHead
{
    /// <summary>How the names of sounds end.</summary>
    public static string[] Endings { get; } = [".ogg", ".wav", ".mp3", ".aiff", ".aif"];

    /// <summary>An Ogg file names what is in it before anything else.</summary>
    private const int OggNames = 512;

    /// <summary>Why a file cannot be played; none when nothing in its head speaks against it.</summary>
    public static string? FindMistake(ReadOnlySpan<byte> file) => file switch
    {
        [(byte)'O', (byte)'g', (byte)'g', (byte)'S', ..] => FindOggMistake(file[..Math.Min(file.Length, OggNames)]),
        [(byte)'R', (byte)'I', (byte)'F', (byte)'F', _, _, _, _, (byte)'W', (byte)'A', (byte)'V', (byte)'E', ..] => null,
        [(byte)'F', (byte)'O', (byte)'R', (byte)'M', _, _, _, _, (byte)'A', (byte)'I', (byte)'F', ..] => null,

        // The decoder of MP3 files looks for a block anywhere and would play the noise that it finds in a picture or a wrong key's work.
        _ when file.TrimStart((byte)0) is [(byte)'I', (byte)'D', (byte)'3', ..] or [0xFF, >= 0xE0, ..] => null,
        _ => "is no sound of a kind that the game can play: ogg, mp3, wav or aiff.",
    };

    private static string? FindOggMistake(ReadOnlySpan<byte> head)
    {
        if (head.IndexOf("vorbis"u8) >= 0)
            return null;

        return head.IndexOf("OpusHead"u8) >= 0
            ? "is a sound of the kind Opus, which the game cannot play. Save it as Ogg Vorbis."
            : "is an Ogg file without a sound of the kind Vorbis.";
    }
}
