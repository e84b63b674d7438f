using System.Numerics;
using Velmora.Stage.Nodes;

namespace Velmora.Stage.Animations;

/// <summary>Leads a node along the curves of an animation, from where it stands and at the size that it has.</summary>
internal sealed class CurveMovement : StageAnimation
{
    private readonly NodeInstance node;
    private readonly CurveAnimation animation;
    private readonly CurveAnimation.Curve<Vector2>? positions;
    private readonly CurveAnimation.Curve<float>? rotations;
    private readonly CurveAnimation.Curve<float>? scales;
    private readonly CurveAnimation.Curve<float>? alphas;
    private readonly float rotation;
    private readonly float alpha;
    private Vector2 position;
    private float scale;
    private int time;

    public CurveMovement(NodeInstance node, CurveAnimation animation)
    {
        this.node = node;
        this.animation = animation;
        positions = animation.GetCurve<Vector2>("pos");
        rotations = animation.GetCurve<float>("rot");
        scales = animation.GetCurve<float>("scale");
        alphas = animation.GetCurve<float>("alpha");
        rotation = node.Location.Rotation;
        alpha = node.Alpha;
        StartFrom(node.Location.Position, node.Location.Scale);
    }

    public override bool HasEnd => !animation.Looped;

    /// <summary>Lets the node go on from another place.</summary>
    public void StartFrom(Vector2 newPosition, float newScale)
    {
        position = newPosition;
        scale = newScale;
        Show();
    }

    public override bool Step(int milliseconds)
    {
        bool isOver = HasEnd && time > animation.Length;
        time += milliseconds;
        Show();
        return !isOver;
    }

    public override void Shift(Vector2 way, float growth) => StartFrom(position + way, scale * growth);

    /// <summary>Without an end of its own, a movement leaves no trace, at whatever moment it is broken off.</summary>
    public override void Leave()
    {
        if (HasEnd)
            return;

        node.Location.Position = position;
        node.Location.Scale = scale;
        node.Location.Rotation = rotation;
        node.Alpha = alpha;
    }

    private void Show()
    {
        node.Location.Position = positions is null ? position : position + positions.Get(time);
        node.Location.Scale = scales is null ? scale : scale * scales.Get(time);

        if (rotations is not null)
            node.Location.Rotation = rotations.Get(time);

        if (alphas is not null)
            node.Alpha = alphas.Get(time);
    }
}
