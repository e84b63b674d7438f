namespace Velmora.Multiplayer.Steps;

/// <summary>Two players, as far as their common steps need them.</summary>
public interface IPair
{
    /// <summary>What this player shows. The newest value reaches the partner some time, also after the line was broken.</summary>
    StepValue Own { get; set; }

    StepValue Partner { get; }

    AskValue OwnAsk { get; set; }

    AskValue PartnerAsk { get; }

    /// <summary>Both are there. What the partner shows otherwise is old.</summary>
    bool IsTogether { get; }

    /// <summary>Counts how often one of the two was cut off.</summary>
    int Breaks { get; }

    /// <summary>True for one of the two, always the same: whoever has the last word where both cannot be right.</summary>
    bool HasLastWord { get; }

    /// <summary>This player's flags as JSON.</summary>
    (string Chapter, string End) Flags { get; }

    /// <summary>Conditions of the script ask the partner's flags as they were at the last common step.</summary>
    void TakePartnerFlags(string chapter, string end);
}
