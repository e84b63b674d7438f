using System.Numerics;
using System.Runtime.InteropServices;
using Velmora.Engine.Drawing.Effects;
using Velmora.Engine.Drawing.Solids;

namespace Velmora.Engine.Drawing.Frames;

/// <summary>
/// Turns the scene into a draw list: camera by camera, what lies further away first, then what lies on the view itself.
/// </summary>
internal static class SceneRenderer
{
    private static readonly DrawList Frame = new();
    private static readonly List<Entry> World = [];
    private static readonly List<ICanvasSource> Canvases = [];

    static SceneRenderer() => GameLoop.Resetting += Reset;

    /// <summary>The cameras that are on, in the order in which they draw.</summary>
    public static List<Camera> Cameras { get; } = [];

    /// <summary>The solids that are on, in the order in which they came.</summary>
    public static List<SolidRenderer> Solids { get; } = [];

    /// <summary>A renderer stays until it is found to be off when a frame is drawn.</summary>
    public static void Add(Renderer renderer)
    {
        if (renderer.IsListed)
            return;

        renderer.IsListed = true;
        World.Add(new Entry(0, renderer));
    }

    public static void Add(ICanvasSource canvas) => Canvases.Add(canvas);

    public static void Remove(ICanvasSource canvas) => Canvases.Remove(canvas);

    public static void Draw(IBackend backend)
    {
        Frame.Clear();

        Order();
        foreach (Camera camera in Cameras)
            DrawPass(camera);

        DrawPass(null);
        if (Screen.HasSides)
        {
            foreach (Camera camera in Cameras)
                DrawPass(camera, fillsWindow: true);
        }

        backend.Draw(Frame);
    }

    /// <summary>Little changes from frame to frame, so mostly everything is found in order.</summary>
    private static void Order()
    {
        World.RemoveAll(static entry => !(entry.Renderer.IsListed = entry.Renderer.IsOn));

        bool isSorted = true;
        Span<Entry> entries = CollectionsMarshal.AsSpan(World);
        for (int i = 0; i < entries.Length; i++)
        {
            entries[i].Depth = entries[i].Renderer.Transform.Depth;
            isSorted &= i == 0 || Entry.Compare(entries[i - 1], entries[i]) < 0;
        }

        if (!isSorted)
            entries.Sort(Entry.Compare);

        Cameras.Sort(static (a, b) => a.Depth == b.Depth ? a.Id.CompareTo(b.Id) : a.Depth.CompareTo(b.Depth));
        Canvases.Sort(static (a, b) => a.Order == b.Order ? a.Id.CompareTo(b.Id) : a.Order.CompareTo(b.Order));
    }

    /// <summary>
    /// A camera with a field of view draws solids, all others what is flat. To fill the window only the scene is drawn, and of the
    /// interface over it no more than what shades it.
    /// </summary>
    private static void DrawPass(Camera? camera, bool fillsWindow = false)
    {
        (int firstItem, int firstSolid, int firstStep) = (Frame.Items.Count, Frame.Solids.Count, Frame.Steps.Count);
        if (camera is { FieldOfView: > 0 })
        {
            Frame.ToView = camera.ToPerspective;
            DrawSolids(camera);
        }
        else
        {
            Frame.ToView = camera?.ToView ?? Matrix4x4.Identity;
            DrawFlat(camera, fillsWindow);
        }

        for (int i = 0; i < camera?.SceneObject.Components.Count; i++)
        {
            if (camera.SceneObject.Components[i] is CameraEffect { IsOn: true } effect)
                Safely.Call(effect, static effect => effect.AddSteps(Frame.Steps));
        }

        Frame.Passes.Add(new DrawPass
        {
            Camera = camera,
            FillsWindow = fillsWindow,
            ToView = Frame.ToView,
            FirstItem = firstItem,
            ItemCount = Frame.Items.Count - firstItem,
            FirstSolid = firstSolid,
            SolidCount = Frame.Solids.Count - firstSolid,
            FirstStep = firstStep,
            StepCount = Frame.Steps.Count - firstStep,
        });
    }

    private static void DrawFlat(Camera? camera, bool fillsWindow)
    {
        int next = 0;
        foreach (ICanvasSource canvas in Canvases)
        {
            if (canvas.Camera != camera)
                continue;

            if (camera is not null)
                next = DrawWorld(camera, next, canvas.Depth, canvas.Id);

            Safely.Call<ICanvasSource>(canvas, fillsWindow ? static canvas => canvas.DrawBeside(Frame) : static canvas => canvas.Draw(Frame));
        }

        if (camera is not null)
            DrawWorld(camera, next, double.NegativeInfinity, int.MaxValue);
    }

    private static void DrawSolids(Camera camera)
    {
        foreach (SolidRenderer solid in Solids)
        {
            if (((camera.LayerMask >> solid.SceneObject.Layer) & 1) != 0)
                solid.Draw(Frame);
        }
    }

    /// <summary>Draws on from one renderer to the first that lies in front of a depth; the answer is that one's place.</summary>
    private static int DrawWorld(Camera camera, int next, double depth, int id)
    {
        for (; next < World.Count; next++)
        {
            Entry entry = World[next];
            if (entry.Depth < depth || (entry.Depth == depth && entry.Renderer.Id > id))
                break;

            if (((camera.LayerMask >> entry.Renderer.SceneObject.Layer) & 1) != 0)
                Safely.Call(entry.Renderer, static renderer => renderer.Draw(Frame));
        }

        return next;
    }

    private static void Reset()
    {
        Material.Reset();
        World.Clear();
        Canvases.Clear();
        Solids.Clear();
        Cameras.Clear();
        Frame.Clear();
    }

    private record struct Entry(double Depth, Renderer Renderer)
    {
        /// <summary>Far to near, then in order of creation.</summary>
        public static int Compare(Entry a, Entry b) =>
            a.Depth == b.Depth ? a.Renderer.Id.CompareTo(b.Renderer.Id) : b.Depth.CompareTo(a.Depth);
    }
}
