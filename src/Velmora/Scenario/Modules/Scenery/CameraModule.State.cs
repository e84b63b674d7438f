namespace Velmora.Scenario.Modules.Scenery;

public sealed partial class CameraModule
{
    public sealed class PermanentState : SceneStateManager.ModuleState
    {
        /// <summary>Where the camera looks, from the middle of the canvas.</summary>
        public Placement placement = new();

        /// <summary>What is done to the picture of one of the stage's cameras.</summary>
        public string? effect;

        public string? camera;

        public string GetKey() => "camera";

        /// <summary>The background got an effect of its own, which takes the place of this one.</summary>
        public void ReleaseBackground()
        {
            if (IsBackground(camera))
                camera = effect = null;
        }
    }

    public sealed class ImmediateState : SceneStateManager.ModuleState
    {
        /// <summary>How the camera gets there in this step, if that takes time.</summary>
        public Move? move;

        public string GetKey() => "camera";

        public sealed class Move
        {
            public Placement from = new();
            public Placement to = new();
            public float time;
            public string? ease;
        }
    }
}
