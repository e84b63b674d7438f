using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Objects;
using Velmora.Engine.UI.Controls;

namespace Velmora.Engine.UI;

/// <summary>What an object of a canvas takes over from all that it lies in.</summary>
internal readonly record struct CanvasState(Canvas Canvas)
{
    public Matrix4x4 ToView { get; init; } = Canvas.ToView;

    public float Alpha { get; init; } = 1;

    public bool TakesInput { get; init; } = true;

    /// <summary>What is outside of it is neither seen nor hit, in view pixels.</summary>
    public Rect? Clip { get; init; }

    /// <summary>The shape through which everything is seen.</summary>
    public DrawMask? Mask { get; init; }

    /// <summary>How far a pressed control shows its parts from their places.</summary>
    public Matrix4x4? Shift { get; init; }

    /// <summary>The state at the top of a canvas, which may lie within another one.</summary>
    public static CanvasState At(Canvas canvas) => new CanvasState(canvas).Below(canvas.SceneObject.Parent);

    /// <summary>Goes on to an object; none when another canvas begins there.</summary>
    public CanvasState? Enter(SceneObject node) =>
        node.GetComponent<Canvas>() is { IsOn: true } canvas && canvas != Canvas ? null : TakeOver(node);

    private CanvasState Below(SceneObject? node) => node is null ? this : Below(node.Parent).TakeOver(node);

    private CanvasState TakeOver(SceneObject node)
    {
        CanvasState state = this;
        IReadOnlyList<Component> components = node.Components;
        for (int i = 0; i < components.Count; i++)
        {
            if (!components[i].IsOn)
                continue;

            switch (components[i])
            {
                case CanvasGroup group:
                    state = state.Join(group);
                    break;
                case RectClip or PictureMask:
                    Rect area = node.Components[i].Layout.Rect.Transform(node.Transform.WorldMatrix * ToView);
                    state = state with { Clip = state.Clip?.Intersect(area) ?? area };
                    break;
                case Control { Sinking: { } sinking }:
                    state = state with { Shift = state.Shift is { } outer ? sinking * outer : sinking };
                    break;
            }
        }

        return state;
    }

    private CanvasState Join(CanvasGroup group) => this with
    {
        Alpha = group.IsCovered ? 0 : group.IgnoresParents ? group.Alpha : Alpha * group.Alpha,
        TakesInput = group is { TakesInput: true, IsCovered: false } && (TakesInput || group.IgnoresParents),
    };
}
