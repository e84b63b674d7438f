namespace Velmora.Scenario.Modules.Scenery;

public sealed partial class CanvasModule
{
    public sealed class ObjectInfo
    {
        /// <summary>The layout's node that the object is built from.</summary>
        public string? type;

        /// <summary>What the node's variables are set to.</summary>
        public OrderedDictionary<string, string?> vars = [];

        public string? effect;
        public string? anim;

        /// <summary>Whether the animation goes on for ever or plays once.</summary>
        public bool loop;

        public Placement placement = new();

        /// <summary>The curves that have led the object on since it was put there, one after the other.</summary>
        public List<string> trail = [];

        /// <summary>The object appears or leaves gradually.</summary>
        public bool fade;

        /// <summary>The object leaves with the next step.</summary>
        public bool removed;
    }

    public sealed class PermanentState : SceneStateManager.ModuleState
    {
        public NamedList<ObjectInfo> objects = new();

        public string GetKey() => "canvas";
    }

    public sealed class ImmediateState : SceneStateManager.ModuleState
    {
        /// <summary>The objects whose animation starts with this step. That of any other has come to its end already.</summary>
        public List<string> started = [];

        /// <summary>The objects that leave with this step.</summary>
        public List<string> leaving = [];

        public string GetKey() => "canvas";
    }
}
