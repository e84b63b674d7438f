using System.Xml.Linq;

namespace Velmora.Engine.Templates.Plans;

/// <summary>Makes a value for one copy of a template; it may refer to the objects and components of that copy.</summary>
internal delegate object? ValuePlan(TemplateCopy copy);

/// <summary>One member and what the template sets it to.</summary>
internal readonly record struct Setting(Member Member, ValuePlan Value, XObject Source);

/// <summary>A component as a template describes it.</summary>
internal sealed class ComponentPlan(Type type)
{
    private readonly List<Setting> settings = [];

    public Type Type => type;

    public TypeMembers Members { get; } = TypeMembers.Of(type);

    /// <summary>What the template sets, in the order in which it is written.</summary>
    public IReadOnlyList<Setting> Settings => settings;

    /// <summary>The number of the component within the whole template.</summary>
    public int Index { get; set; }

    public bool Sets(Member member) => settings.Exists(setting => setting.Member == member);

    /// <summary>Sets a member, in place of what was set before.</summary>
    public void Set(Setting setting)
    {
        int known = settings.FindIndex(other => other.Member == setting.Member);
        if (known >= 0)
            settings[known] = setting;
        else
            settings.Add(setting);
    }
}
