namespace Velmora.LocalServer.State;

/// <summary>One player's place in a play.</summary>
internal sealed class PlayRecord
{
    public required int Play { get; init; }

    public required int Account { get; init; }

    public string Name { get; set; } = "";

    public string Figure { get; set; } = "";

    public int Episode { get; set; }

    /// <summary>The chapter the player is in; 0 while nothing is begun.</summary>
    public int Chapter { get; set; }

    public int Command { get; set; }

    public int SyncCommand { get; set; }

    /// <summary>The edition of the story that counts its commands so.</summary>
    public int Serial { get; set; }

    public string ChapterFlags { get; set; } = "";

    /// <summary>The last chapter was played to its end, and nothing is begun since.</summary>
    public bool IsFinished { get; set; }

    /// <summary>The story was finished at some time.</summary>
    public bool IsCleared { get; set; }

    public List<int> OpenEndings { get; set; } = [];

    /// <summary>An ending opened that the player has not seen in the list yet.</summary>
    public bool IsEndingNew { get; set; }

    public bool IsGameOver { get; set; }

    /// <summary>The way to an ending is paid, and nobody has set out on it yet.</summary>
    public bool IsEndingPaid { get; set; }

    /// <summary>
    /// Counts how often two players have agreed to begin anew. The first of them who is heard is a round ahead, and the other one follows.
    /// Who plays alone begins one with each way to an ending.
    /// </summary>
    public int Round { get; set; }

    /// <summary>The ending whose way was begun or paid last; 0 for the story from its first line.</summary>
    public int Ending { get; set; }

    /// <summary>Higher than in every record that was used before this one.</summary>
    public int Used { get; init; }

    public bool HasPlace => Chapter > 0 && !IsFinished;

    /// <summary>Goes to the start of a chapter. Where an episode is known, both count from 1.</summary>
    public void Begin(int episode, int chapter, int serial)
    {
        Episode = Math.Max(1, episode);
        Chapter = Math.Max(1, chapter);
        Command = 1;
        SyncCommand = 1;
        Serial = serial;
        ChapterFlags = "";
        IsFinished = false;
        IsGameOver = false;
    }

    /// <summary>
    /// Players name the round that they begin, so that one whose answer was lost is neither begun nor paid twice. False for such a one, and
    /// for one that was given up before the server heard of it; a lone player's new game names none.
    /// </summary>
    public bool TryEnterRound(int? round)
    {
        if (round <= Round)
            return false;

        Round = round ?? Round;
        return true;
    }

    /// <summary>The story has come to an ending.</summary>
    public void Finish(int ending)
    {
        IsFinished = true;
        IsCleared = true;
        if (OpenEndings.Contains(ending))
            return;

        OpenEndings.Add(ending);
        IsEndingNew = true;
    }

    /// <summary>Nothing is begun any more. Name, figure and endings stay.</summary>
    public void SetBack()
    {
        Chapter = 0;
        Command = 0;
        SyncCommand = 0;
        ChapterFlags = "";
        IsFinished = false;
        IsGameOver = false;
        IsEndingPaid = false;
        Ending = 0;
    }
}
