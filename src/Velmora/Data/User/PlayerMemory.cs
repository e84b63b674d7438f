namespace Velmora.Data.User;

/// <summary>What the server has to hear from the game, because it was away or has lost its data.</summary>
public sealed class PlayerMemory
{
    /// <summary>What the player did while the server was away, in its order.</summary>
    public List<Step> Missed { get; set; } = [];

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
    }
}
