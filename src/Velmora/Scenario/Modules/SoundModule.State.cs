namespace Velmora.Scenario.Modules;

public sealed partial class SoundModule
{
    public sealed class PermanentState : SceneStateManager.ModuleState
    {
        /// <summary>The story's music; none is silence.</summary>
        public string? bgm;

        public bool bgmLoop = true;

        /// <summary>
        /// The end of the voices also ends the music, until the script names another: stories use it for moments of complete silence.
        /// </summary>
        public bool bgmStopped;

        /// <summary>What the place sounds like, over and over.</summary>
        public string? ambient;

        /// <summary>Seconds in which music comes and goes.</summary>
        public float bgmFadeTime = DefaultBgmFadeTime;

        public string GetKey() => "sound";
    }

    public sealed class ImmediateState : SceneStateManager.ModuleState
    {
        public bool voiceStop;
        public List<string> voices = [];
        public bool seStop;
        public List<string> ses = [];

        public string GetKey() => "sound";
    }
}
