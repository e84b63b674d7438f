namespace Velmora.Engine.Objects;

public static class CloneExtensions
{
    /// <summary>Copies the whole object of a component, and answers with the same component of the copy.</summary>
    public static T CloneObject<T>(this T component, SceneObject? parent = null)
        where T : Component
    {
        int index = component.SceneObject.GetComponents<Component>().ToList().IndexOf(component);
        return (T)component.SceneObject.Clone(parent).Components[index];
    }
}
