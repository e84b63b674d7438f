using Velmora.Data.Resources;
using Velmora.Stage.Armatures;
using Velmora.Stage.Layout;

namespace Velmora.Stage.Nodes;

// Nodes that show a figure of joints: what it plays, wears and says.
internal partial class NodeInstance
{
    private LipSync? lipSync;

    private Armature? Figure => (piece as ArmatureRenderer)?.Armature;

    /// <summary>
    /// Lets all figures that know an animation play it; see <see cref="CanvasManager.SetAnim(string, string?, int, int, Action?)"/>.
    /// </summary>
    public void SetAnim(string? name, int count, int layer, Action? onFinish)
    {
        // What goes on for ever gives way to whatever comes next.
        if (layer == 0 && movement is { HasEnd: false })
            Move(null);

        List<Armature> players = [];
        ForEach(part =>
        {
            if (name is not null && part.Figure?.HasAnimation(name) == true)
                players.Add(part.Figure);
        });

        if (players.Count == 0)
        {
            if (layer != 0)
                return;

            if (string.IsNullOrEmpty(name))
            {
                Rest();
                onFinish?.Invoke();
                return;
            }

            PlayCurves(name, onFinish);
            if (count < 0)
                EndCurves();

            return;
        }

        int playing = players.Count;
        foreach (Armature figure in players)
        {
            if (count < 0)
                figure.ShowEnd(name!);
            else
                figure.Play(name!, count, layer, onEnd: count > 0 && layer == 0 ? EndOne : null);
        }

        void EndOne()
        {
            if (--playing == 0)
                onFinish?.Invoke();
        }
    }

    /// <summary>Moves the lips of all figures by a resource with mouth openings; without a name they close.</summary>
    public void SetSpeak(string? name, float level)
    {
        byte[]? data = ResourceProvider.LoadBytes(name);
        ForEach(part =>
        {
            part.lipSync?.Stop();
            part.lipSync = data is not null && part.Figure is { } figure ? LipSync.Start(figure, data, level) : null;
        });
    }

    /// <summary>Brings the object's movement to its end, and that of its figures; lips close.</summary>
    public void FinishAnimations()
    {
        SetSpeak(null, 1);
        if (movement is { HasEnd: true })
            StepMovement(FinishingJump);

        ForEach(part => part.Figure?.FinishMotions());
    }

    /// <summary>Ends whatever was played. Of its looks nothing stays; where it led to, the instance still stands.</summary>
    private void Rest()
    {
        PlayCurves(null);
        (Alpha, Location.Rotation) = (1, 0);
        ForEach(part => part.RestFigure());
    }

    private void RestFigure()
    {
        Figure?.Stop();
        ReviveFigure();
    }

    /// <summary>Lets a figure that stands still do what the layout says.</summary>
    public void ReviveFigure()
    {
        if (Figure is { IsStill: true } figure && ((CanvasData.Armature)Node).animation is { Length: > 0 } animation)
            figure.Play(animation, playTimes: 0);
    }

    private void AnimateFigure(int milliseconds)
    {
        if (lipSync?.Advance(milliseconds) == false)
        {
            lipSync.Stop();
            lipSync = null;
        }

        Figure?.Advance(milliseconds / 1000f);
    }

    private ArmatureRenderer? MakeFigure(CanvasData.Armature node, string? layer)
    {
        if (node.GetAtlasPath() is null || Location.GetOrCreateObject(layer) is not { } place)
            return null;

        if (CanvasManager.ReadFigure(node) is not { Skeleton: { } skeleton, Atlas: { } atlas })
            return null;

        var armature = new Armature(skeleton);
        if (!string.IsNullOrEmpty(node.animation))
            armature.Play(node.animation, playTimes: 0);

        var figure = new ArmatureRenderer { Armature = armature, Atlas = atlas };
        place.CreateChild(node.name).AddComponent(figure);
        return figure;
    }
}
