using Velmora.Engine.Drawing;

namespace Velmora.Engine.Tests.Drawing;

public sealed class TextureTests
{
    /// <summary>Above: red and half-transparent green; below: blue and white without any alpha.</summary>
    private const string Png =
        "iVBORw0KGgoAAAANSUhEUgAAAAIAAAACCAYAAABytg0kAAAAFUlEQVR42mP4z8DwHwgbGIA0CDAAAEPTCHl4ziHMAAAAAElFTkSuQmCC";

    /// <summary>Above: red; below: blue with an alpha of 128 that the file's header does not speak of.</summary>
    private const string Bmp =
        "Qk0+AAAAAAAAADYAAAAoAAAAAQAAAAIAAAABACAAAAAAAAgAAAAAAAAAAAAAAAAAAAAAAAAA/wAAgAAA//8=";

    /// <summary>Six even squares of 8 × 8 pixels, "ABC" above "DEF", each brighter than the one before.</summary>
    private const string Photo =
        "/9j/4AAQSkZJRgABAQAAAQABAAD/2wBDAAEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQEBAQH/wAALCAAQABgBAREA/8QAFQABAQAAAAAAAAAAAAAAAAAACQv/xAAUEAEAAAAAAAAAAAAAAAAAAAAA/9oACAEBAAA/AJ/5kDIGQMgZB//Z";

    [Fact]
    public void A_picture_keeps_its_colours_below_any_alpha_and_counts_rows_from_the_bottom()
    {
        Texture texture = Texture.FromFile("picture", Convert.FromBase64String(Png))!;

        Assert.Equal(Color.Hex(0x0000FFFF), texture[0, 0]);
        Assert.Equal(Color.Hex(0xFFFFFF00), texture[1, 0]);
        Assert.Equal(Color.Hex(0xFF0000FF), texture[0, 1]);
        Assert.Equal(Color.Hex(0x00FF0080), texture[1, 1]);
    }

    [Fact]
    public void A_bitmap_keeps_alpha_that_its_header_does_not_declare()
    {
        Texture texture = Texture.FromFile("picture", Convert.FromBase64String(Bmp))!;

        Assert.Equal(Color.Hex(0x0000FF80), texture[0, 0]);
        Assert.Equal(Color.Hex(0xFF0000FF), texture[0, 1]);
    }

    [Theory]
    [InlineData(1, "ABC DEF")]
    [InlineData(2, "CBA FED")]
    [InlineData(3, "FED CBA")]
    [InlineData(4, "DEF ABC")]
    [InlineData(5, "AD BE CF")]
    [InlineData(6, "DA EB FC")]
    [InlineData(7, "FC EB DA")]
    [InlineData(8, "CF BE AD")]
    public void A_photo_stands_upright_however_the_camera_was_held(byte hold, string expected)
    {
        byte[] file = Convert.FromBase64String(Photo);
        byte[] note = [0xFF, 0xE1, 0, 34, .. "Exif\0\0"u8, .. NoteOf(hold)];
        Assert.Equal(expected, Squares([.. file[..2], .. note, .. file[2..]]));
    }

    [Fact]
    public void A_png_that_was_made_of_a_photo_stands_upright_too()
    {
        const int FirstPieceEnd = 33;
        string path = Path.GetTempFileName();
        Texture.FromFile("photo", Convert.FromBase64String(Photo))!.SavePng(path);
        byte[] file = File.ReadAllBytes(path);
        File.Delete(path);

        // Nobody has to believe the sum of a piece that can be left out.
        byte[] note = [0, 0, 0, 26, .. "eXIf"u8, .. NoteOf(6), 0, 0, 0, 0];
        Assert.Equal("DA EB FC", Squares([.. file[..FirstPieceEnd], .. note, .. file[FirstPieceEnd..]]));
    }

    [Fact]
    public void Damaged_files_give_no_texture()
    {
        byte[] png = Convert.FromBase64String(Png);

        Assert.Null(Texture.FromFile("empty", []));
        Assert.Null(Texture.FromFile("text", "no picture"u8.ToArray()));
        Assert.Null(Texture.FromFile("cut", png[..50]));
    }

    [Theory]
    [InlineData(4, 2, 1, 32, true)]
    [InlineData(4, 2, 3, 32 + 8 + 4, true)]
    [InlineData(4, 2, 3, 32 + 8, false)]
    [InlineData(4, 2, 1, 31, false)]
    [InlineData(0, 2, 1, 0, false)]
    [InlineData(65536, 65536, 1, 0, false)]
    public void Raw_pixels_must_fit_the_size_and_the_levels(int width, int height, int levels, int bytes, bool isTaken) =>
        Assert.Equal(isTaken, Texture.FromPixels("raw", width, height, new byte[bytes], levels) is not null);

    [Fact]
    public void A_written_part_lands_in_its_place_and_is_remembered_for_the_graphics_card()
    {
        Texture texture = Texture.Create("atlas", 4, 4);
        texture.Write(1, 2, 2, 1, [255, 0, 0, 255, 0, 255, 0, 255]);
        texture.Write(3, 0, 1, 1, [0, 0, 255, 255]);

        Assert.Equal(Color.Hex(0x00FF00FF), texture[2, 2]);
        Assert.Equal(default, texture[0, 2]);
        Assert.Equal(new PixelArea(1, 0, 4, 3), texture.Changes);
        Assert.Throws<ArgumentOutOfRangeException>(() => texture.Write(3, 3, 2, 1, new byte[8]));
    }

    [Fact]
    public void A_sprite_answers_where_its_own_part_of_the_texture_can_be_seen()
    {
        Texture texture = Texture.FromFile("picture", Convert.FromBase64String(Png))!;
        var sprite = new Sprite(texture, new Rect(1, 0, 1, 2));

        Assert.False(sprite.IsVisibleAt(new(0.5f, 0.25f)));
        Assert.True(sprite.IsVisibleAt(new(0.5f, 0.75f)));
        Assert.False(sprite.IsVisibleAt(new(-0.5f, 0.75f)));
    }

    [Theory]
    [InlineData(200, 120, 130, 40, 1)]
    [InlineData(20, 3, 4, 7, 2)]
    public void A_sprite_knows_how_far_what_can_be_seen_of_it_reaches(int size, int x, int y, int secondX, int secondY)
    {
        Texture drawn = Texture.Create("drawn", size, size);
        drawn.Write(x, y, 1, 1, [0, 0, 0, 1]);
        drawn.Write(secondX, secondY, 1, 1, [9, 9, 9, 255]);
        string path = Path.GetTempFileName();
        drawn.SavePng(path);
        byte[] file = File.ReadAllBytes(path);
        File.Delete(path);

        var expected = Rect.FromCorners(new(Math.Min(x, secondX), Math.Min(y, secondY)), new(Math.Max(x, secondX) + 1, Math.Max(y, secondY) + 1));
        foreach (Texture texture in (Texture[])[drawn, Texture.FromFile("read", file)!])
            Assert.Equal(expected, new Sprite(texture) { Pivot = default, PixelsPerUnit = 1 }.VisibleBounds);
    }

    /// <summary>What a camera notes of how it was held.</summary>
    private static byte[] NoteOf(byte hold) => [.. "MM\0*\0\0\0\x8\0\x1\x1\x12\0\x3\0\0\0\x1\0"u8, hold, 0, 0, 0, 0, 0, 0];

    /// <summary>The letters of the photo's squares as they show, row by row.</summary>
    private static string Squares(byte[] file)
    {
        Texture texture = Texture.FromFile("photo", file)!;
        return string.Join(' ', Enumerable.Range(0, texture.Height / 8).Select(row => string.Concat(Enumerable.Range(0, texture.Width / 8).Select(
            column => (char)('A' + MathF.Round(texture[(column * 8) + 4, texture.Height - 4 - (row * 8)].R * 5.1f))))));
    }
}
