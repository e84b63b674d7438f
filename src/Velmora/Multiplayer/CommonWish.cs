namespace Velmora.Multiplayer;

/// <summary>What two players can agree on outside the script.</summary>
public static class CommonWish
{
    public const int NewGame = 2;

    /// <summary>The next chapter.</summary>
    public const int ReadOn = 3;

    public const int ContinueAfterGameOver = 10;
    public const int SkipAfterGameOver = 11;

    /// <summary>The first of three hints.</summary>
    public const int Hint = 20;

    private const int FirstEnding = 1000;

    /// <summary>The way to an ending.</summary>
    public static int Ending(int endingId) => FirstEnding + endingId;

    /// <summary>Whether the story begins anew with it.</summary>
    public static bool IsBeginning(int wish) => wish is NewGame or >= FirstEnding;

    /// <summary>The ending that somebody wishes; none while it is something else, or nothing.</summary>
    public static int? EndingOf(int? wish) => wish >= FirstEnding ? wish - FirstEnding : null;
}
