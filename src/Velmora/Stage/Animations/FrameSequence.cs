using Velmora.Stage.Nodes;

namespace Velmora.Stage.Animations;

/// <summary>Shows one child of a node after the other.</summary>
internal sealed class FrameSequence : StageAnimation
{
    private readonly NodeInstance node;
    private readonly int[] durations;
    private readonly bool isLooping;
    private int time;
    private int frame;

    /// <summary>What counts for a finger; none before anything came.</summary>
    private NodeInstance? shown;

    public FrameSequence(NodeInstance node, int[] durations, bool isLooping)
    {
        this.node = node;
        this.durations = durations;
        this.isLooping = isLooping;
        Show();
    }

    /// <summary>Reads seconds with semicolons between them, as milliseconds of at least 1.</summary>
    public static int[] ReadDurations(string times) =>
        [.. times.Split(';').Select(text => float.TryParse(text, out float seconds) ? Math.Max(1, (int)(seconds * 1000f)) : 1)];

    public override bool Step(int milliseconds)
    {
        time += milliseconds;
        if (time < durations[frame])
            return true;

        if (frame + 1 == durations.Length && !isLooping)
            return false;

        frame = (frame + 1) % durations.Length;
        time %= durations[frame];
        Show();
        return true;
    }

    /// <summary>
    /// While there is nothing to see, what showed last stays what it is to a finger: nobody could touch a light that blinks. Where nothing
    /// has shown yet, a clear picture is an area to tap.
    /// </summary>
    private void Show()
    {
        NodeInstance? next = node.Children.ElementAtOrDefault(frame);
        bool isDark = next?.IsEmpty != false || (next.IsClear && shown?.IsClear == false);
        if (!isDark)
            shown = next;

        for (int i = 0; i < node.Children.Count; i++)
        {
            if (!isDark)
                node.Children[i].Show(i == frame);

            node.Children[i].Location.IsActive = i == frame;
        }
    }
}
