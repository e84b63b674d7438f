namespace Velmora.Data.User;

/// <summary>What the server has to hear from the game, because it was away or has lost its data.</summary>
public sealed class PlayerMemory
{
    /// <summary>What the player did while the server was away, in its order.</summary>
    public List<Step> Missed { get; set; } = [];

    /// <summary>The ends of stories that the player has come to.</summary>
    public List<Step> Endings { get; set; } = [];

    /// <summary>The number of the language that was chosen while the server was away; 0 for none.</summary>
    public int Language { get; set; }

    /// <summary>What the player has answered, by the number of the questionnaire.</summary>
    public Dictionary<int, Answers> Questionnaires { get; set; } = [];

    /// <summary>The server does not know the player any more, and has to hear again how the stories ended.</summary>
    public void BeginAnew() => Missed.InsertRange(0, Endings.Where(ending => !Missed.Exists(ending.IsSameAs)));

    /// <summary>One step through a story.</summary>
    public sealed class Step
    {
        public string Package { get; set; } = "";

        public int EpisodeId { get; set; }

        /// <summary>The chapter that was read to its end; 0 when the story was begun anew.</summary>
        public int ChapterId { get; set; }

        public int CommandId { get; set; }

        public int Serial { get; set; }

        /// <summary>The flags at that end, which also say what ending it was.</summary>
        public string ChapterFlags { get; set; } = "";

        public bool IsSameAs(Step other) =>
            (Package, EpisodeId, ChapterId, ChapterFlags) == (other.Package, other.EpisodeId, other.ChapterId, other.ChapterFlags);
    }

    /// <summary>Answers as the server takes them.</summary>
    public sealed class Answers
    {
        public bool IsSkip { get; set; }

        public string Data { get; set; } = "";
    }
}
