using System.Collections;
using System.Numerics;
using System.Reflection;
using Velmora.Engine.Tasks;

namespace Velmora.Core.Util;

public static partial class CommonExtensions
{
    /// <summary>The first component of the type whose object has exactly this name, on the object itself or below it.</summary>
    public static T? Child<T>(this SceneObject root, string name, bool includeInactive = true)
        where T : Component =>
        root.GetComponentsBelow<T>(includeInactive).FirstOrDefault(component => component.Name == name);

    /// <summary>The component of the object at a path such as "Frame/Title".</summary>
    public static T? FindComponent<T>(this SceneObject root, string path)
        where T : Component =>
        root.FindPath(path)?.GetComponent<T>();

    /// <summary>Hangs an object under a parent, unturned, at a place and scale of its own, in the parent's layer.</summary>
    public static SceneObject AddChild(this SceneObject parent, SceneObject child, Vector3 position = default, Vector3? scale = null)
    {
        child.SetParent(parent);
        child.Transform.LocalScale = scale ?? Vector3.One;

        if (child.Transform is LayoutTransform layout)
            layout.AnchoredPosition = new Vector2(position.X, position.Y);
        else
            child.Transform.LocalPosition = position;

        child.Transform.LocalRotation = Quaternion.Identity;
        child.SetLayerRecursively(parent.Layer);
        return child;
    }

    /// <summary>Makes an empty child; below a part of the interface it is one too.</summary>
    public static SceneObject CreateChild(this SceneObject parent, string name, Vector3 position = default, Vector3? scale = null) =>
        parent.AddChild(SceneObject.CreateDetached(name, parent.Transform is LayoutTransform), position, scale);

    public static T AddChildWithComponent<T>(this SceneObject parent, string name, Vector3 position = default, Vector3? scale = null)
        where T : Component, new() =>
        parent.CreateChild(name, position, scale).AddComponent<T>();

    /// <summary>The first component of the type at or below the object, or a new child that carries one.</summary>
    public static T GetOrCreateChildComponent<T>(this SceneObject root, string? name = null)
        where T : Component, new() =>
        root.GetComponentBelow<T>() ?? root.AddChildWithComponent<T>(name ?? typeof(T).Name);

    public static void SetLayerRecursively(this SceneObject root, int layer)
    {
        root.Layer = layer;

        foreach (SceneObject child in root.Children)
            child.SetLayerRecursively(layer);
    }

    public static T GetOrAddComponent<T>(this SceneObject target)
        where T : Component, new() =>
        target.GetComponent<T>() ?? target.AddComponent<T>();

    /// <summary>Looks the component up once and keeps it in the slot; a missing one is looked for again.</summary>
    public static T? GetComponentCached<T>(this SceneObject target, ref T? slot)
        where T : Component =>
        slot = slot.Alive() ?? target.GetComponent<T>();

    /// <summary>
    /// Calls a public method by its name after some seconds of game time, or at once without a delay.
    /// The call does not happen when the component ends before.
    /// </summary>
    public static FrameTask InvokeDelayed(this Component target, string method, float delay, params object?[] arguments) =>
        target.StartTask(InvokeAfter(target, method, delay, arguments));

    private static IEnumerator InvokeAfter(Component target, string method, float delay, object?[] arguments)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);

        const BindingFlags PublicMethod = BindingFlags.Instance | BindingFlags.Public | BindingFlags.InvokeMethod;
        target.GetType().InvokeMember(method, PublicMethod | BindingFlags.DoNotWrapExceptions, null, target, arguments);
    }
}
