using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;

namespace Velmora.UI.Framework.Widgets;

/// <summary>The one warm rim that shows what is chosen by keyboard. It takes the shape of what it lies around.</summary>
public sealed class KeyRim : Graphic
{
    private const int CornerSteps = 12;

    /// <summary>The radius around what has no picture of its own.</summary>
    private const float UsualRadius = 30;

    /// <summary>How strong the rim is at some distances from what is chosen: a dark line, the warm one, a glow.</summary>
    private static readonly (float Distance, float Alpha, bool IsDark)[] Profile =
        [(0, 0, true), (1, 1, true), (3.5f, 1, true), (4.5f, 1, false), (9.5f, 1, false), (11, 0.42f, false), (28, 0, false)];

    /// <summary>How far the rim reaches without its glow.</summary>
    private const float Width = 10;

    /// <summary>How strong the rim is around what the next press would not press yet.</summary>
    private const float Faint = 0.45f;

    /// <summary>How round the corners are, and how strong the rim is; none while nothing is chosen.</summary>
    private (float Radius, float Strength)? look;

    /// <summary>Parts the rim from what is as warm as itself.</summary>
    public Color LineColor { get; set; }

    protected override void OnLateFrame()
    {
        // What is chosen may have gone in this frame.
        if (EventSystem.Chosen is not { IsActiveAndEnabled: true } control)
        {
            Change(null);
            return;
        }

        Graphic? face = control.Target.Alive() ?? control.SceneObject.GetComponent<Graphic>();
        LayoutTransform shape = face is { IsActiveAndEnabled: true } ? face.Layout : control.Layout;
        Rect area = shape.ScreenRect;

        // What was scrolled out of sight still is what is chosen.
        if (control.SceneObject.GetComponentInParents<ScrollView>()?.Viewport is { ScreenRect: var window } && !window.Contains(area.Center))
        {
            Change(null);
            return;
        }

        if (Layout.Parent is not LayoutTransform canvas || canvas.ScreenToLocal(area.Min) is not { } min || canvas.ScreenToLocal(area.Max) is not { } max)
            return;

        // In a lying window the canvas of what is chosen has another scale.
        float scale = (max.Y - min.Y) / Math.Max(1, shape.Size.Y);

        // Things of the stage can reach beyond the view, or fill it.
        min = Vector2.Max(min, canvas.Rect.Min + new Vector2(Width));
        max = Vector2.Max(min, Vector2.Min(max, canvas.Rect.Max - new Vector2(Width)));
        Layout.SizeOffset = max - min;
        Layout.LocalPosition = new Vector3((min + max) / 2, 0);
        Change((RadiusOf(face, shape.Size) * scale, EventSystem.IsChoiceHeld ? 1 : Faint));
    }

    protected override void BuildMesh(Mesh mesh)
    {
        if (look is not { } shown)
            return;

        float round = Math.Min(shown.Radius, Math.Min(Layout.Rect.Width, Layout.Rect.Height) / 2);
        foreach ((float distance, float alpha, bool isDark) in Profile)
            AddOutline(mesh, round, distance, (isDark ? LineColor : Color).WithAlpha(alpha * shown.Strength));

        const int Corners = 4 * (CornerSteps + 1);
        for (int ring = 0; ring < Profile.Length - 1; ring++)
        {
            for (int i = 0; i < Corners; i++)
            {
                int inner = (ring * Corners) + i;
                int innerNext = (ring * Corners) + ((i + 1) % Corners);
                mesh.Indices.AddRange([inner, inner + Corners, innerNext + Corners, inner, innerNext + Corners, innerNext]);
            }
        }
    }

    /// <summary>A picture with borders is as round as these are wide, a square one without is a circle.</summary>
    private static float RadiusOf(Graphic? face, Vector2 size) => face switch
    {
        Image { Sprite: { Border.Left: > 0 } sprite } => sprite.Border.Left / sprite.PixelsPerUnit,
        Image { Sprite: not null } or InvisibleImage when Math.Abs(size.X - size.Y) < 1 => size.X / 2,
        _ => UsualRadius,
    };

    private void Change((float Radius, float Strength)? newLook)
    {
        if (look == newLook)
            return;

        look = newLook;
        MeshChanged();
    }

    private void AddOutline(Mesh mesh, float round, float distance, Color color)
    {
        Vector2 corner = (Layout.Rect.Size / 2) - new Vector2(round);
        for (int quarter = 0; quarter < 4; quarter++)
        {
            Vector2 center = corner * new Vector2(quarter is 0 or 3 ? 1 : -1, quarter is 0 or 1 ? 1 : -1);
            for (int step = 0; step <= CornerSteps; step++)
            {
                (float sin, float cos) = MathF.SinCos((quarter + ((float)step / CornerSteps)) * MathF.PI / 2);
                Vector2 point = Layout.Rect.Center + center + (new Vector2(cos, sin) * (round + distance));
                mesh.Vertices.Add(new Vertex(new Vector3(point, 0), Vector2.Zero, color));
            }
        }
    }
}
