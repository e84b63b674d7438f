using System.Text;
using Velmora.Data.Resources;
using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Templates;
using Velmora.Engine.Tests;
using Velmora.Stage;

namespace Velmora.Tests.Stage;

/// <summary>
/// A test on the game's stage, with a story whose files are written in the test. The canvas is as large as the view, 600 × 1000,
/// so that a canvas unit is a pixel.
/// </summary>
public abstract class StageTest : EngineTest
{
    protected StageTest()
    {
        ResourceProvider.Provider = Files;
        Backend.WindowSize = (600, 1000);
        Resources.Load<Template>("Game/Stage")!.Instantiate();
    }

    protected StoryShelf Files { get; } = new();

    /// <summary>Loads a layout with one layer for each camera and these nodes.</summary>
    protected void LoadStage(string nodes)
    {
        const string Layers = """
            <layer name="front" camera="foreground" />
            <layer name="back" camera="background" influence="0.5" />
            <layer name="middle" camera="character" />
            """;
        Files.Write("stage.xml", $"<canvas w='600' h='1000'>{Layers}{nodes}</canvas>");
        Assert.True(CanvasManager.Load("stage.xml"));
    }

    /// <summary>Lets some time pass and tells what the last frame drew, back to front.</summary>
    protected List<Shown> Draw(float seconds = 0)
    {
        const float LongestStep = 0.25f;
        for (; seconds > LongestStep; seconds -= LongestStep)
            Step(LongestStep);

        Step(seconds);
        DrawList frame = Backend.LastFrame!;
        return [.. frame.Passes.SelectMany(pass => frame.Items
            .Slice(pass.FirstItem, pass.ItemCount)
            .Where(item => item.Source is Renderer)
            .Select(item => Shown.From(item, pass)))];
    }
}

/// <summary>Something on the view: what its node is called, the pixels that it fills, and how it is coloured.</summary>
public sealed record Shown(string Name, Rect Area, Color Color, Material? Material)
{
    public static Shown From(DrawItem item, DrawPass pass)
    {
        var renderer = (Renderer)item.Source!;
        Rect area = renderer.Bounds.Transform(renderer.Transform.WorldMatrix * pass.ToView);
        return new Shown(renderer.Name, new Rect(Round(area.X), Round(area.Y), Round(area.Width), Round(area.Height)), item.Color, item.Material);
    }

    private static float Round(float value) => MathF.Round(value, 1);
}

/// <summary>Serves the files that a test writes; a picture that nobody wrote is plain white.</summary>
public sealed class StoryShelf : ResourceProvider
{
    private static readonly byte[] Picture = [0, 0, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 4, 0, 4, 0, 32, 0, .. Enumerable.Repeat((byte)255, 64)];

    private readonly Dictionary<string, byte[]> files = [];

    public void Write(string name, string text) => Write(name, Encoding.UTF8.GetBytes(text));

    public void Write(string name, byte[] bytes) => files[name] = bytes;

    protected override byte[]? Load(string name) =>
        files.GetValueOrDefault(name) ?? (name.EndsWith(".png", StringComparison.Ordinal) ? Picture : null);
}
