using System.Reflection;

namespace Velmora.Engine.Templates;

/// <summary>What templates can set on the objects of one type; looked up once for each type.</summary>
internal sealed class TypeMembers
{
    private const BindingFlags Own =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly Dictionary<Type, TypeMembers> Known = [];

    private readonly Dictionary<string, Member> byName = new(StringComparer.OrdinalIgnoreCase);

    private TypeMembers(Type type)
    {
        List<Member> all = [];
        for (Type? declaring = type; declaring is not null && declaring != typeof(object); declaring = declaring.BaseType)
            all.AddRange(declaring.GetMembers(Own).Select(Member.From).OfType<Member>());

        // What everybody may write wins over what only the class itself may: "color" is the property Color and not
        // the field behind it.
        foreach (Member member in all.OrderByDescending(member => member.IsPublic))
            byName.TryAdd(member.Name, member);
    }

    public IEnumerable<Member> All => byName.Values;

    public static TypeMembers Of(Type type)
    {
        if (!Known.TryGetValue(type, out TypeMembers? members))
            Known.Add(type, members = new TypeMembers(type));

        return members;
    }

    /// <summary>The member of a name, whatever the case of its letters.</summary>
    public Member? Find(string name) => byName.GetValueOrDefault(name);
}
