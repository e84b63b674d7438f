namespace Velmora.Engine.Objects;

/// <summary>Something that can be destroyed while references to it live on; see <see cref="AliveExtensions.Alive{T}"/>.</summary>
public abstract class EngineObject
{
    private static int lastId;

    /// <summary>A number that no other object of this process has; later objects have larger ones.</summary>
    public int Id { get; } = Interlocked.Increment(ref lastId);

    /// <summary>True from the call that destroys the object on.</summary>
    public bool IsDestroyed { get; internal set; }
}
