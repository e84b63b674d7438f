using Velmora.Wire;

namespace Velmora.Data.Master;

/// <summary>A story as the server lists it, with its episodes and the editions of its package.</summary>
public sealed class PlovraMasterData
{
    /// <summary>The kind of an episode that comes before the others.</summary>
    private const int Prologue = 2;

    /// <summary>The version of a story in a table of stories.</summary>
    private const int V = 1;

    public int PlovraId { get; set; }

    public string? Version { get; set; }

    /// <summary>The edition of the package that is played now. Another one may count its commands anew.</summary>
    public int Serial { get; set; }

    public string? title { get; set; }

    public string PackageName { get; set; } = "";

    public string? comment { get; set; }

    public string? description { get; set; }

    public int PlovraTypeId { get; set; }

    /// <summary>2 when the player's character is a man.</summary>
    public int Sex { get; set; }

    /// <summary>Whether the story says the player's name; else nobody is asked for one.</summary>
    public bool SaysName { get; set; } = true;

    /// <summary>1 when chapters, endings and another try after a game over cost nothing.</summary>
    public int ChapterLockType { get; set; }

    public List<EpisodeMasterData> EpisodeList { get; set; } = [];

    public List<ManifestData> ManifestList { get; set; } = [];

    /// <summary>The episode that comes before the others, or the only one; 0 when there is none.</summary>
    public int PrologueEpisodeId =>
        EpisodeList.Find(episode => EpisodeList.Count == 1 || episode.EpisodeTypeId == Prologue)?.EpisodeId ?? 0;

    /// <summary>The episode that the story begins with; 0 when there is none.</summary>
    public int FirstEpisodeId => EpisodeList.FirstOrDefault()?.EpisodeId ?? 0;

    /// <summary>True when the server offers this story's files; false for a package that is played by itself.</summary>
    public bool IsOffered => ManifestList.Count > 0;

    /// <summary>Whether chapters, endings and another try after a game over cost nothing.</summary>
    public bool IsFree => ChapterLockType == 1;

    public static PlovraMasterData Unpack(WireValue value) => new()
    {
        PlovraId = value.IntAt("plovra_id"),
        Version = value.TextAt("version"),
        Serial = value.IntAt("serial"),
        title = value.TextAt("title"),
        PackageName = value.TextAt("package_name") ?? "",
        comment = value.TextAt("comment"),
        description = value.TextAt("desc"),
        PlovraTypeId = value.IntAt("plovra_type_id"),
        Sex = value.IntAt("sex"),
        SaysName = value.Find("says_name")?.AsBool() ?? true,
        ChapterLockType = value.IntAt("chapter_lock_type"),
        EpisodeList = value.Find("episode_list")?.AsListOf(EpisodeMasterData.Unpack) ?? [],
        ManifestList = value.Find("manifest_list") is { } editions ? ManifestData.Unpack(editions) : [],
    };

    /// <summary>Writes what names a story. Its episodes and editions the server tells anew.</summary>
    public void Write(BinaryWriter writer)
    {
        writer.Write(V);
        writer.Write(PlovraId);
        writer.Write(Serial);
        writer.Write(PackageName);
        writer.Write(title ?? "");
    }

    public void Read(BinaryReader reader)
    {
        if (reader.ReadInt32() != V)
            throw new InvalidDataException("unkown version");

        PlovraId = reader.ReadInt32();
        Serial = reader.ReadInt32();
        PackageName = reader.ReadString();
        title = reader.ReadString();
    }

    /// <summary>The number of an episode's last chapter; 0 when the server has not said it.</summary>
    public int FindLastChapter(int episodeId) => EpisodeList.Find(episode => episode.EpisodeId == episodeId)?.ChapterNum ?? 0;

    /// <summary>
    /// The edition with this serial, or the newest when the serial is above all others. None for an older edition that is no
    /// longer listed: the server still has it.
    /// </summary>
    public ManifestData? GetManifestData(int serial) =>
        ManifestList.Find(edition => edition.serial == serial)
        ?? (ManifestList.MaxBy(edition => edition.serial) is { } newest && newest.serial < serial ? newest : null);
}
