using System.Numerics;
using Velmora.Engine.UI.Layout;

namespace Velmora.Engine.Objects;

/// <summary>Position, rotation and scale in the world, read and set together.</summary>
public readonly record struct WorldPlace(Vector3 Position, Quaternion Rotation, Vector3 Scale);

/// <summary>Where an object is, in the space of its parent. World values are right at once after any change.</summary>
public class Transform
{
    private Vector3 position;
    private Quaternion rotation = Quaternion.Identity;
    private Vector3 scale = Vector3.One;
    private Matrix4x4 worldMatrix = Matrix4x4.Identity;
    private bool isMoved = true;

    internal Transform(SceneObject sceneObject) => SceneObject = sceneObject;

    public SceneObject SceneObject { get; }

    public Transform? Parent => SceneObject.Parent?.Transform;

    public virtual Vector3 LocalPosition
    {
        get => position;
        set
        {
            if (position == value)
                return;

            position = value;
            Moved();
        }
    }

    public Quaternion LocalRotation
    {
        get => rotation;
        set
        {
            if (rotation == value)
                return;

            rotation = value;
            Moved();
        }
    }

    /// <summary>Rotation about the view axis in degrees, counter-clockwise.</summary>
    public float LocalAngle
    {
        get => float.RadiansToDegrees(2 * MathF.Atan2(rotation.Z, rotation.W));
        set => LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(value));
    }

    /// <summary>Negative values mirror; zero makes the object vanish and hits nothing.</summary>
    public Vector3 LocalScale
    {
        get => scale;
        set
        {
            if (scale == value)
                return;

            scale = value;
            Moved();
        }
    }

    public Vector3 Position
    {
        get => WorldMatrix.Translation;
        set
        {
            if (Parent is not { } parent)
                LocalPosition = value;
            else if (Matrix4x4.Invert(parent.WorldMatrix, out Matrix4x4 inverse))
                LocalPosition = Vector3.Transform(value, inverse);
        }
    }

    public Quaternion Rotation
    {
        get
        {
            Quaternion turned = rotation;
            for (Transform? outer = Parent; outer is not null; outer = outer.Parent)
                turned = outer.rotation * Mirror(turned, outer.scale);

            return turned;
        }

        set => LocalRotation = Parent is { } parent ? Mirror(Quaternion.Inverse(parent.Rotation) * value, parent.Scale) : value;
    }

    /// <summary>All scales along the chain, multiplied.</summary>
    public Vector3 Scale => Parent is { } parent ? parent.Scale * scale : scale;

    /// <summary>Depth along the chain, summed exactly: what lies further away is drawn first.</summary>
    public double Depth => (Parent?.Depth ?? 0) + LocalPosition.Z;

    public WorldPlace WorldPlace
    {
        get => new(Position, Rotation, Scale);
        set
        {
            Vector3 outer = Parent?.Scale ?? Vector3.One;
            LocalScale = new Vector3(Part(value.Scale.X, outer.X), Part(value.Scale.Y, outer.Y), Part(value.Scale.Z, outer.Z));
            Rotation = value.Rotation;
            Position = value.Position;

            static float Part(float whole, float outer) => outer == 0 ? whole : whole / outer;
        }
    }

    /// <summary>From the object's own space to the world.</summary>
    public Matrix4x4 WorldMatrix
    {
        get
        {
            LayoutQueue.Settle();
            if (!isMoved)
                return worldMatrix;

            worldMatrix = Matrix4x4.CreateScale(scale)
                * Matrix4x4.CreateFromQuaternion(rotation)
                * Matrix4x4.CreateTranslation(LocalPosition);
            if (Parent is { } parent)
                worldMatrix *= parent.WorldMatrix;

            isMoved = false;
            Version++;
            return worldMatrix;
        }
    }

    /// <summary>Grows whenever <see cref="WorldMatrix"/> was computed anew.</summary>
    public int Version { get; private set; }

    /// <summary>The rotation by three angles in degrees: about z first, then x, then y.</summary>
    public static Quaternion FromDegrees(Vector3 angles)
    {
        Vector3 radians = angles * (MathF.PI / 180);
        return Quaternion.CreateFromYawPitchRoll(radians.Y, radians.X, radians.Z);
    }

    /// <summary>The three angles of a rotation, from 0 to below 360 degrees, that <see cref="FromDegrees"/> turns back into it.</summary>
    public static Vector3 ToDegrees(Quaternion rotation)
    {
        (float x, float y, float z, float w) = (rotation.X, rotation.Y, rotation.Z, rotation.W);
        float length = rotation.LengthSquared();
        if (length == 0)
            return Vector3.Zero;

        float nod = 2 * ((w * x) - (y * z)) / length;

        // Straight up or down, turning about y and about z are the same.
        Vector3 radians = Math.Abs(nod) > 0.99999f
            ? new Vector3(MathF.CopySign(MathF.PI / 2, nod), 2 * MathF.Atan2(y, w), 0)
            : new Vector3(
                MathF.Asin(nod),
                MathF.Atan2(2 * ((w * y) + (x * z)), length - (2 * ((x * x) + (y * y)))),
                MathF.Atan2(2 * ((w * z) + (x * y)), length - (2 * ((x * x) + (z * z)))));
        return new Vector3(Wrap(radians.X), Wrap(radians.Y), Wrap(radians.Z));

        static float Wrap(float angle)
        {
            float degrees = float.RadiansToDegrees(angle) % 360;
            return degrees < 0 ? (degrees + 360) % 360 : degrees;
        }
    }

    public Vector3 ToWorld(Vector3 local) => Vector3.Transform(local, WorldMatrix);

    /// <summary>A world point in the object's own space; none when a zero scale has no way back.</summary>
    public Vector3? ToLocal(Vector3 world) =>
        Matrix4x4.Invert(WorldMatrix, out Matrix4x4 inverse) ? Vector3.Transform(world, inverse) : null;

    /// <summary>A rotation seen from outside a scale; one that mirrors lets it turn the other way round.</summary>
    private static Quaternion Mirror(Quaternion rotation, Vector3 scale)
    {
        (float x, float y, float z) = (MathF.CopySign(1, scale.X), MathF.CopySign(1, scale.Y), MathF.CopySign(1, scale.Z));
        return new Quaternion(rotation.X * y * z, rotation.Y * x * z, rotation.Z * x * y, rotation.W);
    }

    /// <summary>Takes the local place of another object.</summary>
    internal virtual void TakeOver(Transform other)
    {
        LocalPosition = other.LocalPosition;
        LocalRotation = other.LocalRotation;
        LocalScale = other.LocalScale;
    }

    internal virtual void ParentChanged() => Moved();

    internal virtual void ChildrenChanged()
    {
    }

    /// <summary>Marks the world place of the object, and of all below it, as out of date.</summary>
    protected internal void Moved()
    {
        if (isMoved)
            return;

        isMoved = true;
        foreach (SceneObject child in SceneObject.ChildList)
            child.Transform.Moved();
    }
}
