namespace Velmora.Scenario.Modules.Scenery;

public sealed partial class BackgroundModule
{
    public sealed class BackgroundInfo
    {
        /// <summary>The layout's node that is shown; none is no background.</summary>
        public string? type;

        /// <summary>What the node's variables are set to.</summary>
        public OrderedDictionary<string, string?> vars = [];
    }

    public sealed class PermanentState : SceneStateManager.ModuleState
    {
        public BackgroundInfo background = new();

        /// <summary>The effect on the camera that draws backgrounds.</summary>
        public string? effect;

        /// <summary>Seconds that a change takes.</summary>
        public float fadeTime;

        public string GetKey() => "background";
    }

    public sealed class ImmediateState : SceneStateManager.ModuleState
    {
        /// <summary>The change of this step, if it takes time.</summary>
        public Transition? transition;

        public string GetKey() => "background";

        public sealed class Transition
        {
            public BackgroundInfo from = new();
            public BackgroundInfo to = new();
            public float time;
        }
    }
}
