using System.Text.Json.Nodes;
using Velmora.Core.Util.Files;

namespace Velmora.Scenario;

public sealed partial class SceneStateManager
{
    /// <summary>One record for each type of module state, in the order in which they were first used.</summary>
    public sealed class StateSet(string name)
    {
        private readonly OrderedDictionary<Type, ModuleState> states = [];

        /// <summary>Names the set in the text of a scene state.</summary>
        public string Name { get; } = name;

        public T Get<T>()
            where T : class, ModuleState, new()
        {
            if (states.TryGetValue(typeof(T), out ModuleState? state))
                return (T)state;

            var created = new T();
            states.Add(typeof(T), created);
            return created;
        }

        /// <summary>Replaces the record of a type by that in the text of a scene state, when there is one.</summary>
        public void FromJson<T>(string json)
            where T : class, ModuleState, new()
        {
            if (JsonHelper.FromJson(json) is not JsonObject root)
                throw new FormatException("The text of a scene state is no JSON object.");

            if (root[Name]?.AsObject()[new T().GetKey()] is { } member)
                states[typeof(T)] = JsonHelper.FromJson<T>(member.ToJsonString()) ?? new T();
        }

        public string ToJson() =>
            $"{{{string.Join(',', states.Values.Select(state => $"\"{state.GetKey()}\":{JsonHelper.ToJson(state)}"))}}}";
    }
}
