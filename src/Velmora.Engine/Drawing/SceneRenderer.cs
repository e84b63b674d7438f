namespace Velmora.Engine.Drawing;

/// <summary>Turns the scene into a draw list.</summary>
internal static class SceneRenderer
{
    private static readonly DrawList Frame = new();

    public static void Draw(IBackend backend)
    {
        Frame.Items.Clear();
        backend.Draw(Frame);
    }
}
