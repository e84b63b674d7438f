using System.Collections;
using Velmora.Audio;
using Velmora.Data.User;
using Velmora.Engine.Tasks;
using Velmora.UI.Framework;

namespace Velmora.Minigames.Challenges;

/// <summary>A challenge on its page. It is decided once.</summary>
public abstract class QTEItem : HXUIBase
{
    public const string PARAM = "Param";

    /// <summary>Sounds of the interface that tell how it went; either may be missing.</summary>
    public string SeSuccess { get; set; } = "";

    public string SeFailed { get; set; } = "";

    protected QTEParam Param { get; private set; } = null!;

    /// <summary>True once the challenge is decided.</summary>
    protected bool IsActionStarted { get; private set; }

    public override void Init() =>
        Param = GetParameter<QTEParam>(PARAM) ?? throw new InvalidOperationException($"{this} needs to know what to ask for.");

    /// <summary>Decides the challenge, and tells the page after some seconds. Only the first call counts.</summary>
    protected void OnAction(bool isSuccess, float delay)
    {
        if (IsActionStarted)
            return;

        IsActionStarted = true;
        Param.CbDecided(isSuccess);
        StartTask(End());

        IEnumerator End()
        {
            yield return CoDelayAction(delay);
            PlaySe(isSuccess ? SeSuccess : SeFailed);
            Param.CbFinished(isSuccess);
        }
    }

    /// <summary>What lies between the decision and its end.</summary>
    protected virtual IEnumerator CoDelayAction(float seconds)
    {
        yield return Wait.Seconds(seconds);
    }

    protected static void PlaySe(string sound)
    {
        if (sound.Length > 0)
            InterfaceSound.Play(sound);
    }

    /// <summary>What a challenge asks for; each kind reads its own part.</summary>
    public sealed record QTEParam
    {
        /// <summary>Told whether the player won, as soon as that is certain.</summary>
        public required Action<bool> CbDecided { get; init; }

        /// <summary>Told the same when the player has seen it.</summary>
        public required Action<bool> CbFinished { get; init; }

        /// <summary>Seconds that the needle takes from one end to the other.</summary>
        public float PointInterval { get; init; }

        /// <summary>How wide the arc is, in degrees.</summary>
        public float SuccessRange { get; init; }

        /// <summary>Where it begins.</summary>
        public float SuccessAngle { get; init; }

        /// <summary>The story's own pictures: a beam and what it has to meet, or a wheel that taps turn; none for the game's ring.</summary>
        public string Picture { get; init; } = "";

        public string Target { get; init; } = "";

        /// <summary>Seconds for all taps; below 1 there is no limit.</summary>
        public int TimeLimit { get; init; }

        /// <summary>Taps needed.</summary>
        public int TargetCount { get; init; }

        /// <summary>What was done before the story was left.</summary>
        public EventProgress Progress { get; init; } = new();
    }
}
