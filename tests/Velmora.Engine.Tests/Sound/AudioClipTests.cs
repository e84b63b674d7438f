/*
 * Reads sound files with AudioClip.FromBytes, both with and without streaming. The files in
 * Fixtures are played through a Mixer of their own, and the rendered frames are measured for
 * length, pitch and loudness. Damaged data has to end in an ArgumentException or a shorter clip,
 * and reading it has to come to an end.
 */
using System.Numerics;
using Velmora.Engine.Sound;

namespace Velmora.Engine.Tests.Sound;

public sealed class AudioClipTests
{
    private static readonly string Folder = Path.Combine(AppContext.BaseDirectory, "Sound", "Fixtures");

    public static TheoryData<string, bool> Files
    {
        get
        {
            var files = new TheoryData<string, bool>();
            // Directory.GetFiles promises no order, so the names are sorted to give the same cases
            // in the same order everywhere.
            foreach (string file in Directory.GetFiles(Folder).Order(StringComparer.Ordinal))
            {
                files.Add(Path.GetFileName(file), false);
                files.Add(Path.GetFileName(file), true);
            }

            return files;
        }
    }

    /// <summary>Every file holds a tenth of a second of 200 Hz on the left and 400 Hz on the right at half of full scale.</summary>
    [Theory]
    [MemberData(nameof(Files))]
    public void Every_format_sounds_as_it_was_made(string file, bool stream)
    {
        AudioClip clip = AudioClip.FromBytes(File.ReadAllBytes(Path.Combine(Folder, file)), file, stream);
        var mixer = new Mixer();
        mixer.Begin(new Voice(clip, new VoiceSettings(), mixer.SampleRate));
        mixer.RunFrame(0);
        Vector2[] heard = mixer.Render((int)(clip.Length * mixer.SampleRate));

        Assert.Equal(0.1f, clip.Length);
        Assert.InRange(Pitch(heard.Select(frame => frame.X)), 198, 202);
        Assert.InRange(Pitch(heard.Select(frame => frame.Y)), 396, 404);
        // Half of full scale is 0.5. The range leaves room for formats such as Vorbis, which do
        // not keep the samples exactly.
        Assert.InRange(heard.Max(frame => frame.X), 0.47f, 0.56f);
        Assert.InRange(heard.Max(frame => frame.Y), 0.47f, 0.56f);
    }

    [Theory]
    [InlineData("")]
    [InlineData("OggS")]
    [InlineData("OggS and then a text that is no sound at all, long enough for a page head")]
    [InlineData("RIFF\0\0\0\0WAVEfmt ")]
    [InlineData("RIFF\0\0\0\0WAVEfmt \u0010\0\0\0\u0002\0\u0001\0\u0040\u001f\0\0\u0040\u001f\0\0\u0001\0\u0004\0data\0\0\0\0")]
    [InlineData("FORM\0\0\0\0AIFFCOMM\0\0\0\u0012")]
    [InlineData("<!DOCTYPE html><html><body>404 Not Found</body></html>")]
    [InlineData("\u0089PNG\r\n\u001a\n\0\0\0\rIHDR")]
    public void What_cannot_be_read_is_an_argument_error(string content)
    {
        // Each character becomes the one byte of the same value, so the texts above are the bytes
        // of the file.
        byte[] data = System.Text.Encoding.Latin1.GetBytes(content);

        Assert.Throws<ArgumentException>(() => AudioClip.FromBytes(data, "bad", stream: false));
        // A stream has to fail here too, and not only once it is played.
        Assert.Throws<ArgumentException>(() => AudioClip.FromBytes(data, "bad", stream: true));
    }

    [Fact]
    public void A_file_that_was_cut_off_is_read_as_far_as_it_goes()
    {
        byte[] data = File.ReadAllBytes(Path.Combine(Folder, "16bit.wav"));

        // After the head of 44 bytes, 1600 bytes of two channels with 16 bits make 400 frames,
        // 0.05 seconds at 8000 Hz. The head still announces the full length.
        Assert.Equal(0.05f, AudioClip.FromBytes(data[..(44 + 1600)], "half", stream: false).Length);
    }

    /// <summary>The decoder by itself never comes to an end over them.</summary>
    [Fact]
    public void Half_a_page_before_a_whole_one_keeps_nobody_waiting()
    {
        const int LastPage = 3693;
        byte[] data = File.ReadAllBytes(Path.Combine(Folder, "vorbis.ogg"));

        // The last page comes twice: first only its 4035 - 3693 = 342 leading bytes, then the
        // whole of it.
        Assert.Throws<ArgumentException>(() => AudioClip.FromBytes([.. data[..4035], .. data[LastPage..]], "torn", stream: false));
    }

    /// <summary>The usual distance of the places where the wave rises well through zero, told as a frequency.</summary>
    private static double Pitch(IEnumerable<float> samples)
    {
        float[] wave = [.. samples];
        // A rise counts only if the wave is above 0.3 thirty samples later, which leaves out small
        // wobbles around zero. The range ends so that i + 30 is at most the last index.
        int[] rises = [.. Enumerable.Range(1, wave.Length - 31).Where(i => wave[i - 1] < 0 && wave[i] >= 0 && wave[i + 30] > 0.3f)];
        // The median distance is taken, so a few odd ones at the ends do no harm: 240 samples at a
        // rate of 48000 give 200 Hz. At least three rises are needed, or ElementAt has nothing to
        // take.
        return (double)TestSound.Rate / rises.Skip(1).Zip(rises, (next, rise) => next - rise).Order().ElementAt(rises.Length / 2);
    }
}
