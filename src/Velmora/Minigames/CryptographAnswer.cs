namespace Velmora.Minigames;

/// <summary>How an attempt at a dial lock went.</summary>
public sealed class CryptographAnswer
{
    public enum AnswerResult
    {
        NONE = 0,
        CORRECT = 1,
        INCORRECT = 2,
        TIME_IS_UP = 3,
    }

    public AnswerResult Result { get; set; }

    /// <summary>The values as entered.</summary>
    public string InputData { get; set; } = "";
}
