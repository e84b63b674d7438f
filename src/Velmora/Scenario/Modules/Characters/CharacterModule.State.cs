using System.Text.Json.Serialization;

namespace Velmora.Scenario.Modules.Characters;

public sealed partial class CharacterModule
{
    public sealed class CharacterInfo
    {
        /// <summary>What the character's variables are set to: "style" dresses it, "expression" is its face.</summary>
        public OrderedDictionary<string, string?> vars = [];

        public Placement placement = new();

        /// <summary>What the character does, for ever or once.</summary>
        public string? anim;

        public bool loop;

        /// <summary>The curves that have led the character on since it was put there, one after the other.</summary>
        public List<string> trail = [];

        /// <summary>Those that had led it before. They still say how it is turned, and how much of it shows.</summary>
        public List<string> formerTrail = [];

        /// <summary>The character was put somewhere after the animation, which no longer says where it stands.</summary>
        public bool isPlacedLast;

        public string? effect;
        public bool flip;
    }

    public sealed class PermanentState : SceneStateManager.ModuleState
    {
        public NamedList<CharacterInfo> characters = new();

        /// <summary>Who enters as the command says, whatever permanent variables there are.</summary>
        public List<string> ignorePermanent = [];

        /// <summary>Played by whoever comes onto the stage.</summary>
        public string? appearAnim;

        /// <summary>Played by whoever exits.</summary>
        public string? disappearAnim;

        public string GetKey() => "characters";
    }

    /// <summary>What happens in one step: each character's events one after the other, those of different characters at once.</summary>
    public sealed class ImmediateState : SceneStateManager.ModuleState
    {
        public List<Speak> speaks = [];
        public List<Event> events = [];

        public string GetKey() => "characters";

        public IEnumerable<Event> GetEvents(string target) => events.Where(happening => happening.target == target);

        /// <summary>Who has events, in the order of the first one of each.</summary>
        public IEnumerable<string> GetEventTargets() => events.Select(happening => happening.target).Distinct();

        public bool HasEvent<TEvent>(string target)
            where TEvent : Event => GetEvents(target).Any(happening => happening is TEvent);

        public bool HasEndlessEvent(string target) => GetEvents(target).Any(happening => happening.IsEndless());

        /// <summary>Moving lips; without data they close.</summary>
        public sealed class Speak
        {
            public string target = "";
            public string? data;
            public float level;
        }

        [JsonDerivedType(typeof(AnimEvent), "anim")]
        [JsonDerivedType(typeof(MoveEvent), "move")]
        [JsonDerivedType(typeof(ExitEvent), "exit")]
        public abstract class Event
        {
            public string target = "";

            /// <summary>True for what goes on until something else takes its place.</summary>
            public virtual bool IsEndless() => false;
        }

        public sealed class AnimEvent : Event
        {
            public string? anim;
            public int count;

            /// <summary>Goes on until it is over, and nothing waits for that.</summary>
            public bool hasEnd;

            public override bool IsEndless() => count == 0 && !hasEnd;
        }

        public sealed class MoveEvent : Event
        {
            public Placement placement = new();

            /// <summary>Goes on as long as the move.</summary>
            public string? anim;

            public float time;

            public bool TakesTime() => time >= 0.001f;
        }

        /// <summary>The character leaves when the animation is over.</summary>
        public sealed class ExitEvent : Event
        {
            public string? anim;
        }
    }
}
