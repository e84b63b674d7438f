namespace Velmora.Multiplayer;

/// <summary>What two players can agree on outside the script.</summary>
public static class CommonWish
{
    public const int NewGame = 2;

    /// <summary>The next chapter.</summary>
    public const int ReadOn = 3;

    public const int ContinueAfterGameOver = 10;
    public const int SkipAfterGameOver = 11;
    public const int GiveUpAfterGameOver = 12;

    /// <summary>The hints of a lock have the three numbers behind this one.</summary>
    public const int Hint = 20;

    private const int FirstEnding = 1000;

    /// <summary>The way to an ending.</summary>
    public static int Ending(int endingId) => FirstEnding + endingId;

    /// <summary>Whether the story begins anew with it.</summary>
    public static bool IsBeginning(int wish) => wish is NewGame or GiveUpAfterGameOver or >= FirstEnding;

    /// <summary>Whether somebody wishes a hint.</summary>
    public static bool IsHint(int? wish) => wish is > Hint and <= Hint + 3;

    /// <summary>The ending that somebody wishes; none while it is something else, or nothing.</summary>
    public static int? EndingOf(int? wish) => wish >= FirstEnding ? wish - FirstEnding : null;
}
