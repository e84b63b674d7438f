using SkiaSharp;
using Velmora.Engine.Drawing;

namespace Velmora.Engine.Tests.Drawing;

public sealed class PictureHeadTests
{
    [Theory]
    [InlineData(SKEncodedImageFormat.Png)]
    [InlineData(SKEncodedImageFormat.Jpeg)]
    public void A_file_can_end_or_be_wrong_anywhere(SKEncodedImageFormat kind)
    {
        using var picture = new SKBitmap(9, 9);
        byte[] file = picture.Encode(kind, 90).ToArray();
        Assert.Null(PictureHead.FindMistake(file));

        for (int place = 0; place < file.Length; place++)
        {
            Assert.NotNull(PictureHead.FindMistake(file.AsSpan(0, place)));

            // What a piece is called now stands somewhere else.
            foreach (byte[] wrong in new byte[][] { [0], [0xFF], [.. "IEND-CRC"u8], [0xFF, 0xC0], [0xFF, 0xDA] })
                PictureHead.FindMistake([.. file.AsSpan(0, place), .. wrong]);
        }
    }
}
