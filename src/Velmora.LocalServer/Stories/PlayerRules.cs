namespace Velmora.LocalServer.Stories;

/// <summary>What holds for all players and stories: the data file <c>stories/players.json</c>.</summary>
internal sealed record PlayerRules
{
    /// <summary>The figures that games ask the server for.</summary>
    public static readonly string[] KnownConstants =
        ["max_name_size", "required_free_space", "required_free_buffer", "download_limit", "app_open_timeout"];

    public StartBalance Start { get; set; } = new();

    public FreeTicket FreeTicket { get; set; } = new();

    public VideoRule Video { get; set; } = new();

    /// <summary>Figures that the game asks the server for, such as the longest name of a player.</summary>
    public Dictionary<string, string> Constants { get; set; } = [];

    public Questionnaire[] Questionnaires { get; set; } = [];

    /// <summary>Whether there are videos that bring tickets.</summary>
    public bool HasVideos => Start.Videos > 0 && Video.Tickets > 0;
}

/// <summary>What a new account has.</summary>
internal sealed record StartBalance
{
    public int Rubies { get; set; }

    public int Tickets { get; set; }

    public int Points { get; set; }

    public int Videos { get; set; }
}

/// <summary>A ticket comes by itself after some time, as long as the player has fewer than <see cref="UpTo"/>; with 0 none ever does.</summary>
internal sealed record FreeTicket
{
    public int Minutes { get; set; } = 60;

    public int UpTo { get; set; } = 5;
}

/// <summary>What a watched video brings, and how long the next one takes to come.</summary>
internal sealed record VideoRule
{
    public int Tickets { get; set; } = 1;

    public int Minutes { get; set; } = 60;
}

internal sealed record Questionnaire
{
    /// <summary>1 is asked at the first start; of two players 2 after their first chapter, and 3 after an episode.</summary>
    public required int Id { get; init; }

    public required QuestionPage[] Pages { get; init; }
}

/// <summary>One question. Without options the answer is a text of the player's own.</summary>
internal sealed record QuestionPage
{
    public required string Question { get; init; }

    public string[] Options { get; set; } = [];

    /// <summary>How many options can be chosen; 0 for any number.</summary>
    public int Most { get; set; } = 1;

    public bool IsRequired { get; set; }
}
