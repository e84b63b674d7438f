/*
 * Clones a scene object tree in two stages that share one map from each original object and
 * component to its copy. Create builds the new tree with fresh components and fills the map;
 * CopyMembers then walks the map twice, first for plain members, then for event bindings. The map
 * has to be complete before the first value is copied, because a member may point to an object
 * anywhere in the tree. References that lead out of the tree stay as they are.
 */
using System.Collections;
using Velmora.Engine.Objects;
using Velmora.Engine.Templates.Plans;
using Velmora.Engine.UI.Events;

namespace Velmora.Engine.Templates;

/// <summary>
/// Copies a living object with all below it: what everybody may set on its components, and whatever else its template
/// set. References into the tree then point into the copy.
/// </summary>
internal sealed class ObjectCopier
{
    private readonly Dictionary<EngineObject, EngineObject> copies = [];

    public static SceneObject Copy(SceneObject original, SceneObject? parent)
    {
        var copier = new ObjectCopier();
        SceneObject copy = copier.Create(original);
        copier.CopyMembers(areEvents: false);
        copier.CopyMembers(areEvents: true);
        // Joins the parent last, so that the copy enters its tree with members and bindings
        // already in place.
        copy.SetParent(parent, keepWorld: false);
        return copy;
    }

    private SceneObject Create(SceneObject original)
    {
        var copy = SceneObject.CreateDetached(original.Name, original.Transform is LayoutTransform);
        copies.Add(original, copy);
        copy.Layer = original.Layer;
        copy.IsActive = original.IsActive;
        copy.Transform.TakeOver(original.Transform);

        foreach (Component component in original.GetComponents<Component>())
        {
            var made = (Component)Activator.CreateInstance(component.GetType(), nonPublic: true)!;
            // The copy keeps the plan, so that copying it again still tells which members the
            // template set.
            made.Plan = component.Plan;
            copies.Add(component, made);
            copy.AddComponent(made);
        }

        foreach (SceneObject child in original.Children.Where(child => !child.IsDestroyed))
            Create(child).SetParent(copy, keepWorld: false);

        return copy;
    }

    private void CopyMembers(bool areEvents)
    {
        foreach ((EngineObject original, EngineObject copy) in copies)
        {
            if (original is not Component component)
                continue;

            foreach (Member member in TypeMembers.Of(component.GetType()).All.Where(member => member.IsEvent == areEvents))
            {
                // A member that clones do not take over by themselves is still copied when the
                // template set it. The flag also decides whether a record in it is duplicated or
                // shared.
                bool isFromTemplate = component.Plan?.Sets(member) == true;
                if (areEvents)
                    CopyBindings((IBindable)member.Get(component)!, (IBindable)member.Get(copy)!);
                else if (isFromTemplate || member.IsCloned)
                    member.Set(copy, Copy(member.Get(component), isFromTemplate));
            }
        }
    }

    private void CopyBindings(IBindable from, IBindable to)
    {
        // A target inside the tree becomes its copy; one outside, such as a dialog further up, is
        // called by both.
        foreach (MethodCall call in from.Calls)
            to.Bind(call.On((Component)Copy(call.Target, false)!, Copy(call.Argument, false)));
    }

    /// <summary>The value for the copy. Records that the template wrote are copied too; what code set is shared.</summary>
    private object? Copy(object? value, bool isFromTemplate)
    {
        switch (value)
        {
            case null or string or ValueType or Delegate:
                return value;
            case EngineObject known:
                return copies.GetValueOrDefault(known, known);
            // The map holds no transforms, so one is found through its scene object.
            case Transform place:
                return ((SceneObject)Copy(place.SceneObject, false)!).Transform;
            // Arrays are lists too, so they must be caught before the next case, which creates its
            // list without a length.
            case Array array:
                var items = (Array)array.Clone();
                for (int i = 0; i < items.Length; i++)
                    items.SetValue(Copy(items.GetValue(i), isFromTemplate), i);

                return items;
            case IList list when ValueReader.GetItemType(list.GetType()) is not null:
                var copied = (IList)Activator.CreateInstance(list.GetType())!;
                foreach (object? item in list)
                    copied.Add(Copy(item, isFromTemplate));

                return copied;
        }

        // Without a public parameterless constructor no new record can be made, so the old one is
        // shared.
        if (!isFromTemplate || value.GetType().GetConstructor([]) is null)
            return value;

        object record = Activator.CreateInstance(value.GetType())!;
        foreach (Member member in TypeMembers.Of(value.GetType()).All)
            member.Set(record, Copy(member.Get(value), isFromTemplate));

        return record;
    }
}
