using System.Collections;
using System.Reflection;
using Velmora.Engine.Objects;
using Velmora.Engine.UI.Events;

namespace Velmora.Engine.Templates;

/// <summary>A field, property or event of a component or record that templates set and clones take over.</summary>
internal sealed class Member
{
    private readonly FieldInfo? field;
    private readonly PropertyInfo? property;

    private Member(FieldInfo field)
        : this(field, field.FieldType, field.IsPublic) => this.field = field;

    private Member(PropertyInfo property)
        : this(property, property.PropertyType, property.GetMethod!.IsPublic && property.SetMethod?.IsPublic != false) =>
        this.property = property;

    private Member(MemberInfo info, Type type, bool isPublic)
    {
        Name = info.Name;
        Type = type;
        IsPublic = isPublic;
        IsEvent = IsEventType(type);
        IsCloned = isPublic && !info.IsDefined(typeof(TransientAttribute)) && !IsHeldByCode(type);
    }

    public string Name { get; }

    public Type Type { get; }

    /// <summary>True when everybody may read and write it.</summary>
    public bool IsPublic { get; }

    /// <summary>True for an event, which is bound instead of written.</summary>
    public bool IsEvent { get; }

    /// <summary>True when clones take it over even if no template set it.</summary>
    public bool IsCloned { get; }

    /// <summary>The member that a field or property is, or none when it cannot be set.</summary>
    public static Member? From(MemberInfo info) => info switch
    {
        FieldInfo field when !field.Name.StartsWith('<') && (!field.IsInitOnly || IsEventType(field.FieldType)) => new Member(field),
        PropertyInfo { CanRead: true } property when property.GetIndexParameters().Length == 0
            && (property.CanWrite || IsEventType(property.PropertyType)) => new Member(property),
        _ => null,
    };

    public object? Get(object owner) => field is not null ? field.GetValue(owner) : property!.GetValue(owner);

    public void Set(object owner, object? value)
    {
        if (field is not null)
            field.SetValue(owner, value);
        else
            property!.SetValue(owner, value, BindingFlags.DoNotWrapExceptions, null, null, null);
    }

    public override string ToString() => Name;

    /// <summary>Actions and tables belong to the code that filled them.</summary>
    private static bool IsHeldByCode(Type type) => type.IsAssignableTo(typeof(Delegate)) || type.IsAssignableTo(typeof(IDictionary));

    private static bool IsEventType(Type type) => type.IsAssignableTo(typeof(IBindable));
}
