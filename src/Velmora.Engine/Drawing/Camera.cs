using System.Numerics;
using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Objects;

namespace Velmora.Engine.Drawing;

/// <summary>
/// Shows the part of the world around its object: x to the right, y up, what has the smaller z in front.
/// Its view is as high as said and as wide as the screen's shape makes it.
/// </summary>
public sealed class Camera : Component
{
    /// <summary>The camera that counts as the scene's own, if one is on.</summary>
    public static Camera? Main => SceneRenderer.Cameras.Find(camera => camera.IsMain);

    public bool IsMain { get; set; }

    /// <summary>Half of the height that is seen, in units of the world.</summary>
    public float HalfHeight { get; set; } = 5;

    /// <summary>
    /// The angle from the lower to the upper edge of the view, in degrees, for a camera that looks along z and shows solids, smaller
    /// the further away they are. 0 for one that shows what is flat, all in the same size.
    /// </summary>
    public float FieldOfView { get; set; }

    /// <summary>Solids that are nearer than the first or further than the second distance are not shown.</summary>
    public (float Near, float Far) SightRange { get; set; } = (0.1f, 1000);

    /// <summary>The order among cameras: the smallest is drawn first.</summary>
    public float Depth { get; set; }

    /// <summary>One bit for each layer that is drawn.</summary>
    public uint LayerMask { get; set; } = uint.MaxValue;

    /// <summary>What the picture is filled with first; none leaves what earlier cameras drew.</summary>
    public Color? ClearColor { get; set; }

    /// <summary>The texture that is drawn to in place of the screen.</summary>
    public Texture? Target { get; set; }

    /// <summary>True when the effects on this camera treat all that the frame shows so far, not only what this camera draws.</summary>
    public bool TreatsFrame { get; set; }

    /// <summary>The size of the camera's picture in pixels.</summary>
    public Vector2 PictureSize => Target?.Size ?? Screen.Size;

    /// <summary>The size of what is seen, in units of the world.</summary>
    public Vector2 ViewSize
    {
        get
        {
            Vector2 picture = PictureSize;
            return new Vector2(picture.X / Math.Max(picture.Y, 1), 1) * HalfHeight * 2;
        }
    }

    /// <summary>From the world to pixels of the camera's picture, counted from the bottom-left.</summary>
    public Matrix4x4 ToView
    {
        get
        {
            Vector2 picture = PictureSize;
            return Matrix4x4.CreateTranslation(-Transform.Position)
                * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Transform.Rotation))
                * Matrix4x4.CreateScale(picture.Y / (HalfHeight * 2))
                * Matrix4x4.CreateTranslation(picture.X / 2, picture.Y / 2, 0);
        }
    }

    /// <summary>From the world to the view of a camera for solids, from -1 to 1 each way once divided by the distance.</summary>
    internal Matrix4x4 ToPerspective
    {
        get
        {
            Vector2 picture = PictureSize;
            (float near, float far) = SightRange;
            float height = 1 / MathF.Tan(float.DegreesToRadians(FieldOfView) / 2);
            return Matrix4x4.CreateTranslation(-Transform.Position)
                * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Transform.Rotation))
                * new Matrix4x4(
                    height * picture.Y / picture.X, 0, 0, 0,
                    0, height, 0, 0,
                    0, 0, (far + near) / (far - near), 1,
                    0, 0, -2 * far * near / (far - near), 0);
        }
    }

    public Vector2 ToScreen(Vector3 world)
    {
        Vector3 point = Vector3.Transform(world, ToView);
        return new Vector2(point.X, point.Y);
    }

    /// <summary>The point of the world behind a point of the screen, in the plane of the camera.</summary>
    public Vector3 ToWorld(Vector2 screen)
    {
        Vector2 picture = PictureSize;
        Vector2 offset = (screen - (picture / 2)) * (HalfHeight * 2 / Math.Max(picture.Y, 1));
        return Transform.Position + Vector3.Transform(new Vector3(offset, 0), Transform.Rotation);
    }

    protected override void OnEnabled() => SceneRenderer.Cameras.Add(this);

    protected override void OnDisabled() => SceneRenderer.Cameras.Remove(this);
}
