namespace Velmora.Engine.Objects;

public static class AliveExtensions
{
    /// <summary>The object itself, or null when it is none or was destroyed; works through interfaces as well.</summary>
    public static T? Alive<T>(this T? target)
        where T : class => target is EngineObject { IsDestroyed: true } ? null : target;
}
