using Velmora.Audio;
using Velmora.Data.Resources;
using static Velmora.Audio.AudioGroup;

namespace Velmora.Scenario.Modules;

/// <summary>The music, the ambient sound, the voices and the effects of a story.</summary>
public sealed partial class SoundModule : ModuleBase<SoundModule>
{
    public const string bgmChannel = BgmController.Channel;
    public const string ambChannel = "ambient";
    public const string voiceChannel = "voice";
    public const string seChannel = "sfx";

    private const float DefaultBgmFadeTime = 0.5f;
    private const float AmbientFadeTime = 0.5f;

    static SoundModule() => GameLoop.Resetting += () => useExternalPlayer = false;

    private readonly AudioClipCache bgmCache = MakeCache(3);
    private readonly AudioClipCache seCache = MakeCache(5);
    private readonly AudioClipCache voiceCache = MakeCache(1);

    /// <summary>Somebody else plays the story's sounds, after what the scene state says. Only what is to fall silent at once still does.</summary>
    public static bool useExternalPlayer { get; set; }

    public override bool ApplyCommandToState(string name, IReadOnlyList<string> args, SceneState state, CommandEngine? engine)
    {
        string sound = args.ElementAtOrDefault(0) ?? "";
        switch (name)
        {
            case "bgm":
                PermanentState music = state.GetPermanent<PermanentState>();
                music.bgmStopped = state.GetImmediate<ImmediateState>().voiceStop || (music.bgmStopped && music.bgm == sound);
                music.bgm = sound;
                return true;
            case "bgm_fade_time":
                state.GetPermanent<PermanentState>().bgmFadeTime = ParseSeconds(sound, DefaultBgmFadeTime);
                return true;
            case "ambient":
                state.GetPermanent<PermanentState>().ambient = sound;
                return true;
            case "se":
                AddTo(state.GetImmediate<ImmediateState>().ses);
                return true;
            case "se_stop":
                state.GetImmediate<ImmediateState>().ses.Clear();
                state.GetImmediate<ImmediateState>().seStop = true;
                return true;
            case "voice":
                AddTo(state.GetImmediate<ImmediateState>().voices);
                return true;
            case "voice_stop":
                state.GetImmediate<ImmediateState>().voices.Clear();
                state.GetImmediate<ImmediateState>().voiceStop = true;
                state.GetPermanent<PermanentState>().bgmStopped = true;
                return true;
            default:
                return false;
        }

        void AddTo(List<string> sounds)
        {
            if (sound.Length > 0)
                sounds.Add(sound);
        }
    }

    public override void ApplyState(CommandEngine engine, SceneState target, SceneState applied)
    {
        PermanentState wanted = target.GetPermanent<PermanentState>();
        PermanentState playing = applied.GetPermanent<PermanentState>();
        ImmediateState immediate = target.GetImmediate<ImmediateState>();
        playing.bgmLoop = wanted.bgmLoop;

        if (wanted.ambient != playing.ambient)
        {
            Repeat(wanted.ambient, ambChannel, GroupType.SFX, AmbientFadeTime, fadeOut: 0);
            playing.ambient = wanted.ambient;
        }

        if (wanted.bgm != playing.bgm || wanted.bgmStopped != playing.bgmStopped)
        {
            if (wanted.bgmStopped)
                AudioManager.Stop(GroupType.BGM, bgmChannel, 0);
            else
                Repeat(wanted.bgm, bgmChannel, GroupType.BGM, wanted.bgmFadeTime, wanted.bgmFadeTime);

            (playing.bgm, playing.bgmStopped) = (wanted.bgm, wanted.bgmStopped);
        }

        if (immediate.voiceStop || immediate.voices.Count > 0)
            AudioManager.Stop(GroupType.VOICE, voiceChannel, 0);

        if (useExternalPlayer)
            return;

        foreach (string voice in immediate.voices)
            AudioManager.Play(voiceCache.Load(voice), voiceChannel, AudioManager.PlayMode.ADD, GroupType.VOICE, 0);

        if (immediate.seStop)
            AudioManager.Stop(GroupType.SFX, seChannel, 0);

        foreach (string effect in immediate.ses)
            AudioManager.Play(seCache.Load(effect), seChannel, AudioManager.PlayMode.ADD, GroupType.SFX, 0);
    }

    public override void StateFromJSON(string json, SceneState state) => ReadStates<PermanentState, ImmediateState>(json, state);

    private static AudioClipCache MakeCache(int size)
    {
        var cache = new AudioClipCache();
        cache.SetMaxCount(size);
        return cache;
    }

    /// <summary>Plays a sound over and over in place of what the channel plays; without one that falls silent.</summary>
    private void Repeat(string? sound, string channel, GroupType group, float fadeIn, float fadeOut)
    {
        if (useExternalPlayer)
            return;

        if (bgmCache.Load(sound) is { } clip)
            AudioManager.Play(clip, channel, AudioManager.PlayMode.REPEAT, group, fadeIn);
        else
            AudioManager.Stop(group, channel, fadeOut);
    }
}
