using Velmora.Core.Util.Files;
using Velmora.Data.Stories;
using Velmora.Wire;

namespace Velmora.Data.User;

/// <summary>One episode in one save slot: where the player stands in the script, and the flags of the story.</summary>
public sealed class UserSaveData(string path) : IBinaryRecord
{
    /// <summary>Older games know this one too, and read such a save as their own.</summary>
    private const int RecordVersion = 11;

    /// <summary>From this version on a save holds its flags and the cryptograph.</summary>
    private const int FirstVersionWithFlags = 4;

    private const int FirstVersionWithHistory = 5;
    private const int FirstVersionWithScenes = 6;
    private const int FirstVersionWithEvents = 7;
    private const int FirstVersionWithChecksum = 8;
    private const int FirstVersionWithOutcomes = 9;
    private const int FirstVersionWithRound = 10;
    private const int FirstVersionWithOrder = 11;

    /// <summary>This one alone held texts beside each scene, where other games read something else.</summary>
    private const int VersionWithTextsInside = 12;

    public string Path { get; set; } = path;

    /// <summary>The edition of the story package that the save was made with.</summary>
    public int Serial { get; set; } = 1;

    /// <summary>The save's version as the server last gave it.</summary>
    public string Version { get; set; } = "";

    public int PlovraId { get; set; }

    public int EpisodeId { get; set; }

    /// <summary>The episode's 1-based position in the package.</summary>
    public int StoryId { get; set; }

    public int LanguageId { get; set; }

    /// <summary>The chapter's 1-based position in the episode.</summary>
    public int ChapterId { get; set; }

    /// <summary>The script command that was reached, counted from 1.</summary>
    public int CommandId { get; set; }

    /// <summary>The command at which both players last stood together.</summary>
    public int SyncCommandId { get; set; }

    /// <summary>The round of the play in which the place lies.</summary>
    public int Round { get; set; }

    /// <summary>
    /// The round that a lone player has last ordered from here, on the way to an ending; 0 for none. As long as the place's own is lower, the
    /// place is given up when the server begins that one.
    /// </summary>
    public int OrderedRound { get; set; }

    public int SaveSlot { get; set; }

    /// <summary>The last chapter whose end was reached.</summary>
    public int Point { get; set; }

    /// <summary>Local time of the last save, as "yyyy-MM-dd HH:mm:ss".</summary>
    public string LastPlayedAt { get; set; } = "";

    /// <summary>True while the server has not seen the last change.</summary>
    public bool IsDirty { get; set; }

    public ScenarioFlags Data { get; set; } = new();

    /// <summary>Flags that outlive the chapter.</summary>
    public ScenarioFlags EndFlags { get; set; } = new();

    public ScenarioFlags ChapterFlags { get; set; } = new();

    public string CryptographInputCharacter { get; set; } = "";

    public string CryptographInputData { get; set; } = "";

    public bool IsCryptographSoloPlay { get; set; }

    /// <summary>The commands whose texts were shown, in their order; none before the first episode started.</summary>
    public List<int>? HistoryTextIDs { get; set; }

    /// <summary>The scenes in which a block of the script began once more, by the id of the block's first command.</summary>
    public Dictionary<int, RestartScene> RestartScenes { get; } = [];

    /// <summary>The choices, locks and challenges that were left unfinished, by the id of each one's last command.</summary>
    public Dictionary<int, EventProgress> OpenEvents { get; } = [];

    /// <summary>Where an author has left off reading to begin at the save's place; none where a reader came to it. Never written.</summary>
    public int? UnreadFrom { get; set; }

    public bool IsReachChapterEnd => ChapterId == Point;

    /// <summary>The player has ordered something else, and nobody knows yet whether the server has heard.</summary>
    public bool IsGivenUp => OrderedRound > Round;

    public void EnsureHistoryTextIDs() => HistoryTextIDs ??= [];

    public void ClearHistoryTextIDs() => HistoryTextIDs?.Clear();

    /// <summary>The story goes on from another command than the one that was saved: drops the texts that lie behind it.</summary>
    public void RestoreHistory(int restoreCommandId)
    {
        if (HistoryTextIDs is [.., var last] && last >= restoreCommandId)
            HistoryTextIDs.RemoveAll(id => id > restoreCommandId);
    }

    /// <summary>The player reads on here, whatever was ordered from here or begun up to a round.</summary>
    public void Outlast(int round = 0)
    {
        if (Math.Max(round, OrderedRound) is var latest && latest > Round)
            Round = latest + 1;
    }

    /// <summary>Forgets what belongs to the way that was read up to now.</summary>
    public void ForgetWay()
    {
        RestartScenes.Clear();
        OpenEvents.Clear();
    }

    /// <summary>Makes this a new save. The last common command and the texts that were shown are still known.</summary>
    public void Clear()
    {
        (int syncCommandId, List<int>? history) = (SyncCommandId, HistoryTextIDs);
        using var empty = new MemoryStream();
        new UserSaveData("").Write(new BinaryWriter(empty));
        empty.Position = 0;
        Read(new BinaryReader(empty));
        (SyncCommandId, HistoryTextIDs) = (syncCommandId, history);
    }

    /// <summary>Reads what the server keeps. It has no file of its own.</summary>
    public static UserSaveData Unpack(WireValue value) => new("")
    {
        PlovraId = value.IntAt("plovra_id"),
        EpisodeId = value.IntAt("episode_id"),
        StoryId = value.IntAt("story_id"),
        LanguageId = value.IntAt("language_id"),
        ChapterId = value.IntAt("chapter_id"),
        CommandId = value.IntAt("command_id"),
        SaveSlot = value.IntAt("save_slot"),
        Point = value.IntAt("point"),
        LastPlayedAt = value.TextAt("last_played_at") ?? "",
        Serial = value.Find("serial")?.AsInt() ?? 1,
        Version = value.TextAt("version") ?? "",
        Data = ScenarioFlags.Parse(value.TextAt("data")),
    };

    public void Write(BinaryWriter writer)
    {
        writer.Write(FileIOManager.SaveMagic);
        writer.Write(RecordVersion);
        writer.Write(PlovraId);
        writer.Write(EpisodeId);
        writer.Write(StoryId);
        writer.Write(LanguageId);
        writer.Write(ChapterId);
        writer.Write(CommandId);
        writer.Write(SyncCommandId);
        writer.Write(SaveSlot);
        writer.Write(Point);
        writer.Write(LastPlayedAt);
        writer.Write(Serial);
        writer.Write(IsDirty);
        writer.Write(Version);

        writer.Write(Data.ToJson());
        writer.Write(EndFlags.ToJson());
        writer.Write(ChapterFlags.ToJson());
        writer.Write(CryptographInputCharacter);
        writer.Write(CryptographInputData);
        writer.Write(IsCryptographSoloPlay);

        writer.Write(HistoryTextIDs?.Count ?? 0);
        HistoryTextIDs?.ForEach(writer.Write);

        writer.Write(RestartScenes.Count);
        foreach ((int commandId, RestartScene scene) in RestartScenes)
        {
            writer.Write(commandId);
            writer.Write(scene.State);
        }

        writer.Write(OpenEvents.Count);
        foreach ((int commandId, EventProgress progress) in OpenEvents)
        {
            writer.Write(commandId);
            progress.Write(writer);
        }

        writer.Write(Round);
        writer.Write(OrderedRound);

        // Whoever goes back to an older game keeps their place there: it reads no further than this.
        foreach ((int commandId, RestartScene scene) in RestartScenes)
        {
            writer.Write(commandId);
            scene.WriteTexts(writer);
        }

        Checksum.Append(writer);
    }

    public void Read(BinaryReader reader)
    {
        if (reader.ReadInt32() != FileIOManager.SaveMagic)
            throw new InvalidDataException("read file id error");

        int version = reader.ReadInt32();
        if (version >= FirstVersionWithChecksum)
            Checksum.Check(reader);

        PlovraId = reader.ReadInt32();
        EpisodeId = reader.ReadInt32();
        StoryId = reader.ReadInt32();
        LanguageId = reader.ReadInt32();
        ChapterId = reader.ReadInt32();
        CommandId = reader.ReadInt32();
        SyncCommandId = reader.ReadInt32();
        SaveSlot = reader.ReadInt32();
        Point = reader.ReadInt32();
        LastPlayedAt = reader.ReadString();
        Serial = reader.ReadInt32();
        IsDirty = reader.ReadBoolean();
        Version = reader.ReadString();

        if (version >= FirstVersionWithFlags)
        {
            ReadFlags(reader, Data);
            ReadFlags(reader, EndFlags);
            ReadFlags(reader, ChapterFlags);
            CryptographInputCharacter = reader.ReadString();
            CryptographInputData = reader.ReadString();
            IsCryptographSoloPlay = reader.ReadBoolean();
        }

        if (version >= FirstVersionWithHistory)
            HistoryTextIDs = ReadHistory(reader);

        ForgetWay();
        if (version >= FirstVersionWithScenes)
        {
            for (int left = reader.ReadInt32(); left > 0; left--)
            {
                RestartScene scene = RestartScenes[reader.ReadInt32()] = new(reader.ReadString(), []);
                if (version == VersionWithTextsInside)
                    scene.ReadTexts(reader);
            }
        }

        if (version >= FirstVersionWithEvents)
        {
            for (int left = reader.ReadInt32(); left > 0; left--)
                OpenEvents[reader.ReadInt32()] = EventProgress.Read(reader, hasOutcome: version >= FirstVersionWithOutcomes);
        }

        Round = version >= FirstVersionWithRound ? reader.ReadInt32() : 0;
        OrderedRound = version >= FirstVersionWithOrder ? reader.ReadInt32() : 0;
        if (version is >= FirstVersionWithOrder and not VersionWithTextsInside && reader.BaseStream.Length - reader.BaseStream.Position > Checksum.Length)
        {
            for (int left = RestartScenes.Count; left > 0; left--)
                RestartScenes[reader.ReadInt32()].ReadTexts(reader);
        }

        // A damaged version would hide the checksum.
        if (version < FirstVersionWithChecksum && reader.BaseStream.Position < reader.BaseStream.Length)
            throw new InvalidDataException("more follows than a save of this version holds");

        // Older games marked a trial run with this flag.
        Data.Numbers.Remove("trial");
    }

    /// <summary>Flags are the player's decisions: a save that has lost them is a damaged one.</summary>
    private static void ReadFlags(BinaryReader reader, ScenarioFlags flags)
    {
        if (!flags.FromJson(reader.ReadString()))
            throw new InvalidDataException("the flags cannot be read");
    }

    private static List<int>? ReadHistory(BinaryReader reader)
    {
        int count = reader.ReadInt32();
        if (count < 1)
            return null;

        var ids = new List<int>();
        while (ids.Count < count)
            ids.Add(reader.ReadInt32());

        return ids;
    }
}
