/*
 * Turns the text of an event attribute into a plan that makes the method calls for one copy of a
 * template. Read splits the text and hands the lookup of each call to ReferenceReader.Later;
 * ReadCall then picks the component and method, and MakeCall settles the argument. Components are
 * kept by index, so that one plan serves several copies. The returned plan shares the list that
 * the postponed lookups fill, so it must not run before they have.
 */
using System.Reflection;
using Velmora.Engine.Objects;
using Velmora.Engine.UI.Events;

namespace Velmora.Engine.Templates.Plans;

/// <summary>
/// Reads what an event calls: "OnClose", "Dialog.OnClose" for a method of the object "Dialog", "OnTab(2)" with a fixed
/// argument, "OnPick(sender)" with whatever raised the event; several calls stand between semicolons.
/// </summary>
internal sealed class BindingReader(ReferenceReader references, ValueReader values)
{
    public ValuePlan Read(Member member, ComponentPlan sender, string text, Place place)
    {
        Type? valueType = member.Type.GetGenericArguments().FirstOrDefault();
        var calls = new List<ValuePlan>();
        foreach (string call in text.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
            references.Later(() => calls.Add(ReadCall(call, valueType, sender, place)));

        return copy => calls.ConvertAll(call => (MethodCall)call(copy)!);
    }

    private ValuePlan ReadCall(string text, Type? valueType, ComponentPlan sender, Place place)
    {
        // "Dialog.OnTab(2)" gives the name "Dialog.OnTab" and the argument "2". The dot is sought
        // in the name only, so "OnScale(0.5)" is not split at its number.
        int bracket = text.IndexOf('(');
        string name = bracket < 0 ? text : text[..bracket];
        string? argument = bracket < 0 ? null : text[(bracket + 1)..].TrimEnd(')').Trim();
        int dot = name.LastIndexOf('.');

        // Without an object name the nearest owner with a fitting method wins, starting at the
        // object itself; with one, only that object is searched.
        IEnumerable<ObjectPlan> owners = dot < 0 ? SelfAndParents(place.Owner) : [ReferenceReader.Find(name[..dot], place)];
        string method = name[(dot + 1)..];
        foreach (ComponentPlan target in owners.SelectMany(owner => owner.Components))
        {
            if (FindMethod(target.Type, method, argument is not null, valueType) is { } found)
                return MakeCall(target, found, argument, sender, place);
        }

        string hint = Suggestion.For(method, owners.SelectMany(owner => owner.Components).SelectMany(MethodNames));
        throw new TemplateException(place.Source, $"No component here has a method '{text}'.{hint}");
    }

    private ValuePlan MakeCall(ComponentPlan target, MethodInfo method, string? argument, ComponentPlan sender, Place place)
    {
        Type? wanted = method.GetParameters().FirstOrDefault()?.ParameterType;
        // An argument written for a method without parameters is dropped here unread.
        if (argument is null || wanted is null)
            return copy => new MethodCall(copy.Components[target.Index], method, argument: null, passesValue: true);

        // SenderFor runs inside the plan, so a sender of the wrong type is reported when a copy is
        // made, not while the text is read.
        ValuePlan fixedValue = argument != "sender"
            ? values.Read(wanted, argument, place)
            : wanted == typeof(SceneObject) ? copy => copy.Objects[place.Owner.Index] : copy => copy.Components[SenderFor(wanted)];

        // The argument may name objects of its own, which are looked up only now.
        return copy => new MethodCall(copy.Components[target.Index], method, fixedValue(copy), passesValue: false);

        // The component that raises the event comes first, then the first fitting one on the same
        // object.
        int SenderFor(Type type) => sender.Type.IsAssignableTo(type)
            ? sender.Index
            : place.Owner.Components.Find(component => component.Type.IsAssignableTo(type))?.Index
                ?? throw new TemplateException(place.Source, $"'{method.Name}' wants a {type.Name}, but the sender is a {sender.Type.Name}.");
    }

    private static IEnumerable<ObjectPlan> SelfAndParents(ObjectPlan owner)
    {
        for (ObjectPlan? node = owner; node is not null; node = node.Parent)
            yield return node;
    }

    /// <summary>The method that fits best: with an argument, with the value of the event, or else without either.</summary>
    private static MethodInfo? FindMethod(Type type, string name, bool hasArgument, Type? valueType)
    {
        MethodInfo[] methods = [.. MethodFinder.All(type).Where(method => method.Name == name)];
        MethodInfo? plain = Array.Find(methods, method => method.GetParameters().Length == 0);
        // The parameter type is not compared here; the argument is read as that type later.
        if (hasArgument)
            return Array.Find(methods, method => method.GetParameters().Length == 1) ?? plain;

        // For an event with a float value, a method taking a float or a base type of it is
        // preferred to one without parameters, and one taking a string is passed over. No match at
        // all sends ReadCall on to the next component.
        MethodInfo? taking = valueType is null
            ? null
            : Array.Find(methods, method => method.GetParameters() is [{ } value] && valueType.IsAssignableTo(value.ParameterType));
        return taking ?? plain;
    }

    private static IEnumerable<string> MethodNames(ComponentPlan component) =>
        MethodFinder.All(component.Type).Where(method => !method.IsSpecialName).Select(method => method.Name);
}
