using System.Collections.Concurrent;
using System.Numerics;
using Raylib_cs;
using Velmora.Engine.Drawing;
using Color = Velmora.Engine.Drawing.Color;
using Material = Velmora.Engine.Drawing.Material;

namespace Velmora.Engine.Backends.Desktop.Graphics;

/// <summary>How drawn colours meet those of the surface; both are multiplied by their alpha.</summary>
internal enum Mixing
{
    Over,
    Add,

    /// <summary>In place of what was there.</summary>
    Replace,
}

/// <summary>Draws batches of triangles on surfaces, and holds what the graphics card needs for it.</summary>
internal sealed unsafe class GraphicsCard
{
    /// <summary>Buffers take turns, so that none is written to while the card still reads it.</summary>
    private readonly VertexBuffer[] buffers = [new(), new(), new()];
    private readonly ConcurrentQueue<Surface> released = new();
    private int turn;
    private Surface surface;

    public ShaderLibrary Shaders { get; } = new();

    /// <summary>The library still believes in the mixing of an earlier window until it is told another one.</summary>
    public GraphicsCard() => Rlgl.SetBlendMode(BlendMode.Alpha);

    /// <summary>True when a picture of this frame will be there at its full size soon.</summary>
    public bool AwaitsPictures { get; private set; }

    public void BeginFrame(ReadOnlySpan<ScreenVertex> vertices)
    {
        AwaitsPictures = false;
        while (released.TryDequeue(out Surface old))
            GpuTexture.Unload(old);

        // The library has switched these on for its own drawing. Without the mask, to clear a surface leaves its depths alone, which
        // only solids use.
        Rlgl.DisableDepthTest();
        Rlgl.DisableDepthMask();
        Rlgl.DisableBackfaceCulling();
        Rlgl.EnableScissorTest();

        turn = (turn + 1) % buffers.Length;
        buffers[turn].Fill(vertices);
    }

    public void EndFrame()
    {
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.ActiveTextureSlot(0);
        Rlgl.DisableTexture();
        Rlgl.DisableScissorTest();
        Rlgl.DisableFramebuffer();
    }

    public void DrawOn(Surface target)
    {
        surface = target;
        Rlgl.EnableFramebuffer(target.Framebuffer);
        Rlgl.Viewport(target.Area.Left, target.Area.Bottom, target.Width, target.Height);
    }

    /// <summary>Fills the surface.</summary>
    public void Clear(Color color)
    {
        Vector4 value = Vector4.Clamp(color.ToVector(), Vector4.Zero, Vector4.One) * 255;
        SetClip(null);
        Rlgl.ClearColor((byte)(value.X * color.A), (byte)(value.Y * color.A), (byte)(value.Z * color.A), (byte)value.W);
        Rlgl.ClearScreenBuffers();
    }

    /// <summary>Lets a texture be drawn on.</summary>
    public Surface Open(Texture texture) => Load(texture, TextureUse.Picture).OpenSurface();

    /// <summary>Draws triangles with their own texture, seen through the texture of a mask if there is one.</summary>
    public void Draw(in Batch batch, uint mask)
    {
        Mixing mixing = batch.Material.Blend is Blend.Add ? Mixing.Add : Mixing.Over;

        // A shader with values of its own may look at more of the picture than shows.
        GpuTexture picture = batch.Material.IsPlain
            ? GpuTexture.Of(batch.Texture, batch.Level, released)
            : GpuTexture.Of(batch.Texture, TextureUse.Picture, released);
        AwaitsPictures |= picture.IsIncomplete;
        Batch shown = picture.IsHalved ? batch with { Level = Math.Max(0, batch.Level - 1) } : batch;
        Draw(shown, batch.Material, mixing, picture.Id, mask);
    }

    /// <summary>Draws what a surface shows through a material.</summary>
    public void Draw(in Batch batch, Material material, Surface source, Mixing mixing) =>
        Draw(batch, material, mixing, source.Texture, 0);

    public GpuTexture Load(Texture texture, TextureUse use) => GpuTexture.Of(texture, use, released);

    private void Draw(in Batch batch, Material material, Mixing mixing, uint picture, uint mask)
    {
        // First, since the library puts other state back when this changes.
        Mix(mixing);

        ShaderProgram shader = Shaders.Get(material.Shader, isMasked: mask != 0);
        Rlgl.EnableShader(shader.Id);
        for (int slot = 0; slot < shader.Textures.Count; slot++)
        {
            Rlgl.ActiveTextureSlot(slot);
            Rlgl.EnableTexture(shader.Textures[slot] switch
            {
                "picture" => picture,
                "mask" => mask,
                string name => Load(material.Textures.GetValueOrDefault(name) ?? Texture.White, TextureUse.Data).Id,
            });
        }

        foreach ((string name, int location, int kind) in shader.Values)
        {
            Vector4 value = name == "level" ? new Vector4(batch.Level) : material.Values.GetValueOrDefault(name);
            Rlgl.SetUniform(location, &value, kind, 1);
        }

        SetClip(batch.Clip);
        buffers[turn].Draw(batch.First, batch.Count);
    }

    /// <summary>Cuts to whole pixels, outward, so that nothing is lost at an edge.</summary>
    private void SetClip(Rect? clip)
    {
        PixelArea area = surface.Area;
        if (clip is { } rect)
        {
            int left = Math.Clamp((int)MathF.Floor(rect.Min.X + 0.01f), 0, area.Width);
            int bottom = Math.Clamp((int)MathF.Floor(rect.Min.Y + 0.01f), 0, area.Height);
            int right = Math.Clamp((int)MathF.Ceiling(rect.Max.X - 0.01f), left, area.Width);
            int top = Math.Clamp((int)MathF.Ceiling(rect.Max.Y - 0.01f), bottom, area.Height);
            area = new PixelArea(area.Left + left, area.Bottom + bottom, area.Left + right, area.Bottom + top);
        }

        Rlgl.Scissor(area.Left, area.Bottom, area.Width, area.Height);
    }

    public static void Mix(Mixing mixing)
    {
        (int source, int target, int sourceAlpha, int targetAlpha) = mixing switch
        {
            Mixing.Over => (Rlgl.ONE, Rlgl.ONE_MINUS_SRC_ALPHA, Rlgl.ONE, Rlgl.ONE_MINUS_SRC_ALPHA),
            Mixing.Add => (Rlgl.ONE, Rlgl.ONE, Rlgl.ZERO, Rlgl.ONE),
            _ => (Rlgl.ONE, Rlgl.ZERO, Rlgl.ONE, Rlgl.ZERO),
        };
        Rlgl.SetBlendFactorsSeparate(source, target, sourceAlpha, targetAlpha, Rlgl.FUNC_ADD, Rlgl.FUNC_ADD);
        Rlgl.SetBlendMode(BlendMode.CustomSeparate);
    }
}
