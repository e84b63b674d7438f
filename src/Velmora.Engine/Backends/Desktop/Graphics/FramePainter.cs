using System.Numerics;
using System.Runtime.InteropServices;
using Velmora.Engine.Backends.Desktop.Graphics.Solids;
using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Drawing.Solids;

namespace Velmora.Engine.Backends.Desktop.Graphics;

/// <summary>
/// Draws a frame's list: camera after camera onto the view, those with effects first into a picture of their own.
/// </summary>
internal sealed class FramePainter
{
    private readonly Color background;
    private readonly GraphicsCard card = new();
    private readonly SolidPainter solids;
    private readonly SpareSurfaces spares = new();
    private readonly FrameGeometry geometry = new();
    private readonly List<Range> batches = [];
    private readonly Dictionary<DrawMask, uint> masks = [];
    private readonly FrameRecord record = new();
    private readonly WindowSides sides = new();
    private int timesShown;
    private DrawList list = new();

    /// <param name="background">What the window shows where nothing is drawn.</param>
    public FramePainter(Color background)
    {
        this.background = background;
        solids = new SolidPainter(card);
    }

    /// <summary>
    /// Draws on a part of the window and fills the rest of it with what the scene shows, or else with the colour of the background. A frame that looks like the last
    /// one is left out, unless the window needs it; the answer tells whether there is something new to show.
    /// </summary>
    public bool Paint(DrawList drawn, (int Width, int Height) window, PixelArea view, bool isNeeded)
    {
        list = drawn;
        geometry.Clear();
        batches.Clear();
        masks.Clear();
        foreach (DrawPass pass in list.Passes)
        {
            Vector2 size = pass.Camera?.PictureSize ?? new Vector2(view.Width, view.Height);
            ReadOnlySpan<DrawItem> items = CollectionsMarshal.AsSpan(list.Items).Slice(pass.FirstItem, pass.ItemCount);
            batches.Add(geometry.Add(items, pass.ToView * ToCard(size), size));
        }

        // Twice, since a texture may be shown before a camera has drawn to it.
        Record(window, view);
        timesShown = record.EndsLikeBefore() ? timesShown + 1 : 1;
        if (timesShown > 2 && !isNeeded)
            return false;

        ReadNewPictures();
        card.BeginFrame(geometry.Vertices);
        Clear(new Surface(0, 0, new PixelArea(0, 0, window.Width, window.Height)), background);

        var screen = new Surface(0, 0, view);
        int lastTreatment = list.Passes.FindLastIndex(pass => TreatsFrame(pass) && !pass.FillsWindow);
        Surface frame = lastTreatment < 0 ? screen : TakeFrame(view);
        for (int i = 0; i < list.Passes.Count; i++)
        {
            if (!list.Passes[i].FillsWindow)
                frame = Paint(i, frame, i == lastTreatment ? screen : null);
        }

        PaintSides(window, view);
        card.EndFrame();
        spares.EndFrame();
        if (card.AwaitsPictures)
            timesShown = 0;

        return true;
    }

    /// <summary>Adds what a camera shows to the frame. Where it treats all of the frame, the answer is what the frame is from there on.</summary>
    private Surface Paint(int index, Surface frame, Surface? treatedOn)
    {
        DrawPass pass = list.Passes[index];
        ReadOnlySpan<ScreenStep> steps = CollectionsMarshal.AsSpan(list.Steps).Slice(pass.FirstStep, pass.StepCount);
        if (TreatsFrame(pass))
        {
            Paint(pass, batches[index], frame, pass.Camera!.ClearColor);
            Surface treated = treatedOn ?? TakeFrame(frame.Area);
            Treat(frame, steps, treated, Mixing.Over);
            return treated;
        }

        if (pass.Camera?.Target is { } target)
        {
            Surface own = card.Open(target);
            Surface picture = steps.Length > 0 ? spares.Take(own.Width, own.Height) : own;
            Paint(pass, batches[index], picture, pass.Camera.ClearColor ?? Color.Clear);
            Treat(picture, steps, own, Mixing.Replace);
        }
        else if (steps.Length > 0)
        {
            Surface picture = spares.Take(frame.Width, frame.Height);
            Paint(pass, batches[index], picture, pass.Camera!.ClearColor ?? Color.Clear);
            Treat(picture, steps, frame, Mixing.Over);
        }
        else
        {
            Paint(pass, batches[index], frame, pass.Camera?.ClearColor);
        }

        return frame;
    }

    /// <summary>Draws the scene once more, without what lies over it, and lets it go on beside the view.</summary>
    private void PaintSides((int Width, int Height) window, PixelArea view)
    {
        if (!list.Passes.Exists(pass => pass is { FillsWindow: true, ItemCount: > 0 }))
            return;

        Surface scene = TakeFrame(view);
        for (int i = 0; i < list.Passes.Count; i++)
        {
            if (list.Passes[i] is { FillsWindow: true, Camera.Target: null })
                scene = Paint(i, scene, treatedOn: null);
        }

        Surface soft = spares.Take(Math.Max(1, view.Width / WindowSides.Coarseness), Math.Max(1, view.Height / WindowSides.Coarseness));
        Treat(scene, sides.Soften(soft.Width, soft.Height), soft, Mixing.Replace);
        foreach ((PixelArea area, Material material) in sides.Find(window, view))
        {
            card.DrawOn(new Surface(0, 0, area));
            card.Draw(geometry.Whole, material, soft, Mixing.Replace);
        }
    }

    private static bool TreatsFrame(DrawPass pass) => pass is { StepCount: > 0, Camera: { TreatsFrame: true, Target: null } };

    /// <summary>From pixels to the span from -1 to 1 that the graphics card draws.</summary>
    private static Matrix4x4 ToCard(Vector2 size) =>
        Matrix4x4.CreateScale(2 / size.X, 2 / size.Y, 0) * Matrix4x4.CreateTranslation(-1, -1, 0);

    private void Record((int Width, int Height) window, PixelArea view)
    {
        record.Add(window);
        record.Add(view);
        record.Add(geometry.Vertices);
        foreach (ref readonly DrawPass pass in CollectionsMarshal.AsSpan(list.Passes))
        {
            record.Add((pass.ItemCount, pass.SolidCount, pass.StepCount, pass.Camera?.TreatsFrame, pass.Camera?.Target?.Revision));
            record.Add(pass.Camera?.ClearColor?.ToVector() ?? new Vector4(-1));

            // What is flat tells by its vertices where the camera stands.
            if (pass.SolidCount > 0)
                record.Add(pass.ToView);
        }

        foreach (ref readonly SolidItem solid in CollectionsMarshal.AsSpan(list.Solids))
        {
            record.Add((solid.Matrix, solid.Mesh.Revision, solid.Part));
            Record(solid.Material);
        }

        foreach (ref readonly ScreenStep step in CollectionsMarshal.AsSpan(list.Steps))
        {
            record.Add(step.Scale);
            Record(step.Material);
        }

        foreach (ref readonly Batch batch in geometry.Batches(..))
            Record(batch);
    }

    private void Record(in Batch batch)
    {
        record.Add((batch.First, batch.Count, batch.Level, batch.FadesAsOne, batch.Texture.Revision));
        record.Add(batch.Clip ?? new Rect(0, 0, -1, -1));
        Record(batch.Material);
        if (batch.Mask is not null)
            Record(geometry.Masks[batch.Mask]);
    }

    private void Record(Material material)
    {
        record.Add(material.Revision);
        foreach (Texture? texture in material.Textures.Values)
            record.Add(texture?.Revision ?? 0);
        foreach (ValueTable table in material.Tables.Values)
            record.Add(table.Revision);
    }

    /// <summary>Each on a thread of its own, while the first of them are drawn.</summary>
    private void ReadNewPictures()
    {
        foreach (ref readonly Batch batch in geometry.Batches(..))
            batch.Texture.ReadAhead();
    }

    private ReadOnlySpan<SolidItem> Solids(in DrawPass pass) =>
        CollectionsMarshal.AsSpan(list.Solids).Slice(pass.FirstSolid, pass.SolidCount);

    private Surface TakeFrame(PixelArea view)
    {
        Surface frame = spares.Take(view.Width, view.Height);
        Clear(frame, Color.Black);
        return frame;
    }

    private void Clear(Surface surface, Color color)
    {
        card.DrawOn(surface);
        card.Clear(color);
    }

    private void Paint(in DrawPass pass, Range range, Surface surface, Color? clear)
    {
        ReadOnlySpan<Batch> own = geometry.Batches(range);
        foreach (ref readonly Batch batch in own)
        {
            if (batch.Mask is not null)
                PaintMask(batch.Mask, surface);
        }

        card.DrawOn(surface);
        if (clear is { } color)
            card.Clear(color);

        if (pass.SolidCount > 0)
        {
            Surface picture = solids.Paint(Solids(pass), pass.Camera!, pass.ToView, surface.Width, surface.Height);
            card.DrawOn(surface);
            card.Draw(geometry.Whole, Material.Sprite, picture, Mixing.Over);
        }

        foreach (ref readonly Batch batch in own)
        {
            uint mask = batch.Mask is null ? 0 : masks[batch.Mask];
            if (batch.FadesAsOne)
                PaintAsOne(batch, mask, surface);
            else
                card.Draw(batch, mask);
        }
    }

    /// <summary>Draws triangles fully opaque to a picture of their own, and that translucently onto the surface.</summary>
    private void PaintAsOne(in Batch batch, uint mask, Surface surface)
    {
        Surface picture = spares.Take(surface.Width, surface.Height);
        Clear(picture, Color.Clear);
        card.Draw(batch, mask);
        card.DrawOn(surface);
        card.Draw(batch.Cover, Material.Sprite, picture, Mixing.Over);
    }

    /// <summary>Draws the shape of a mask into a picture as large as the surface whose content is seen through it.</summary>
    private uint PaintMask(DrawMask mask, Surface surface)
    {
        if (masks.TryGetValue(mask, out uint texture))
            return texture;

        Batch shape = geometry.Masks[mask];
        uint outer = shape.Mask is null ? 0 : PaintMask(shape.Mask, surface);
        Surface picture = spares.Take(surface.Width, surface.Height);
        Clear(picture, Color.Clear);
        card.Draw(shape, outer);
        masks.Add(mask, picture.Texture);
        return picture.Texture;
    }

    /// <summary>Leads a picture through all steps; the last one draws it where it belongs.</summary>
    private void Treat(Surface picture, ReadOnlySpan<ScreenStep> steps, Surface target, Mixing mixing)
    {
        for (int i = 0; i < steps.Length - 1; i++)
        {
            Surface next = spares.Take(Part(target.Width, steps[i].Scale), Part(target.Height, steps[i].Scale));
            card.DrawOn(next);
            card.Draw(geometry.Whole, steps[i].Material, picture, Mixing.Replace);
            picture = next;
        }

        if (steps.Length > 0)
        {
            card.DrawOn(target);
            card.Draw(geometry.Whole, steps[^1].Material, picture, mixing);
        }

        static int Part(int length, float scale) => Math.Max(1, (int)(length * scale));
    }
}
