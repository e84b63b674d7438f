using Velmora.Data.Resources.Images;
using Velmora.Engine.Drawing;

namespace Velmora.Data.Resources;

/// <summary>
/// The pictures of a story by their names. A new cache keeps only the picture that was loaded last;
/// its owner sets how many it keeps, or how much memory they may take.
/// </summary>
/// <param name="read">Finds the file of a name; without it the installed provider does.</param>
public sealed class TextureCache(Func<string, byte[]?>? read = null) : ResourceCache<Texture>
{
    /// <summary>What the smaller sizes of a picture add to its memory.</summary>
    private const float LevelsFactor = 1.4142135f;

    private long maxMemory;

    /// <summary>Limits the estimated memory of the pictures in bytes; 0 sets no limit.</summary>
    public void SetMaxMemory(long bytes)
    {
        maxMemory = bytes;
        Trim();
    }

    /// <summary>The memory that the kept pictures take on a graphics card.</summary>
    public long EstimateMemory() => Kept.Sum(EstimateTextureBytes);

    /// <summary>Here only a negative number sets no limit.</summary>
    protected override bool IsFull() =>
        (MaxCount >= 0 && Kept.Count >= MaxCount) || (maxMemory > 0 && EstimateMemory() >= maxMemory);

    protected override Texture? TryLoad(string name)
    {
        if (ReadFile(name) is not { } file || Read(file) is not { } texture)
            return null;

        texture.Name = name;
        texture.ReadAhead();
        return texture;
    }

    protected override string ExplainFailure(string name)
    {
        if (ReadFile(name) is not { } file)
            return "is missing.";

        return PictureHead.FindMistake(file) ?? (PictureHead.IsOfRareKind(file)
            ? "is a picture that is damaged, or stored in a way that the game cannot read. Save it as png."
            : "is a damaged picture.");
    }

    private byte[]? ReadFile(string name) => (read ?? ResourceProvider.LoadBytes)(name);

    /// <summary>Reads a picture by what the file holds, whatever its name ends in.</summary>
    private static Texture? Read(byte[] file)
    {
        if (KtxDecoder.IsKtx(file))
            return KtxDecoder.Load(file);

        if (DdsDecoder.IsDds(file))
            return DdsDecoder.Load(file);

        return TgaDecoder.IsTga(file) ? TgaDecoder.Load(file) : Texture.FromFile("", file);
    }

    private static long EstimateTextureBytes(Texture? texture)
    {
        if (texture is null)
            return 0;

        long bytes = EstimateLevelBytes(texture);
        return texture.LevelCount > 1 ? (long)(bytes * LevelsFactor) : bytes;
    }

    private static long EstimateLevelBytes(Texture texture)
    {
        long pixels = (long)texture.Width * texture.Height;

        return texture.Format switch
        {
            TextureFormat.Rgb24 => ((3L * texture.Width) + 3) / 4 * 4 * texture.Height,
            TextureFormat.Rgb565 or TextureFormat.Rgba4444 => 2 * pixels,
            TextureFormat.Bc1 => CountBlocks(texture) * 8,
            TextureFormat.Bc3 => CountBlocks(texture) * 16,

            // A desktop's card does not take these; they lie there unpacked.
            TextureFormat.PvrtcRgb4 or TextureFormat.Etc1Rgb or TextureFormat.Etc2Rgb => 3 * pixels,
            _ => 4 * pixels,
        };
    }

    private static long CountBlocks(Texture texture)
    {
        long columns = texture.Width > 4 ? texture.Width / 4 : 1;
        long height = texture.Height > 4 ? texture.Height : 4;
        return columns * height / 4;
    }
}
