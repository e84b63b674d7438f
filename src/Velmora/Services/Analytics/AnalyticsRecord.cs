using System.Text.Json.Nodes;
using Velmora.Core.Util.Files;

namespace Velmora.Services.Analytics;

/// <summary>Something about play that the game server collects: its kind, and a value for each field of that kind.</summary>
public sealed class AnalyticsRecord
{
    private const int Version = 0;

    private static readonly Kind AssetDownloadKind =
        new("AssetDownloadAnalyticsData", "asset_download", ("plovra_id", 0), ("episode_id", 0), ("chapter_id", 0), ("asset_num", 0), ("ms", 0.0));

    private static readonly Kind MetricsKind =
        new("MetricsAnalyticsData", "metrics", ("episode_id", 0), ("chapter_id", 0), ("key", ""), ("value", ""));

    private static readonly Kind ReviewKind = new("ReviewAnalyticsData", "review", ("star", 0));

    // The last two are only read from files of older games.
    private static readonly Kind[] Kinds =
    [
        AssetDownloadKind,
        MetricsKind,
        ReviewKind,
        new("ChoiceAnalyticsData", "choice", ("plovra_id", 0), ("episode_id", 0), ("chapter_id", 0), ("choice_id", 0), ("question_id", 0)),
        new("UserClickBehavior", "click", ("pvid", 0), ("eid", 0), ("thtype", 0), ("order", 0), ("group", "")),
    ];

    private readonly Kind kind;
    private readonly object[] values;

    private AnalyticsRecord(Kind kind, params object[] values) => (this.kind, this.values) = (kind, values);

    /// <summary>Names the record when the server has taken it.</summary>
    public string Id { get; internal set; } = "";

    /// <summary>How long the missing files of a chapter took to arrive, in whole milliseconds.</summary>
    public static AnalyticsRecord AssetDownload(int plovraId, int episodeId, int chapterId, int assetNum, double milliseconds) =>
        new(AssetDownloadKind, plovraId, episodeId, chapterId, assetNum, Math.Floor(milliseconds));

    /// <summary>Something that a story's script has marked.</summary>
    public static AnalyticsRecord Metrics(int episodeId, int chapterId, string key, string value) =>
        new(MetricsKind, episodeId, chapterId, key, value);

    /// <summary>The stars that the player gave a story.</summary>
    public static AnalyticsRecord Review(int stars) => new(ReviewKind, stars);

    /// <summary>Reads one entry of the file; none when its content cannot be read, which leaves the next ones readable.</summary>
    /// <exception cref="InvalidDataException">No such kind is known.</exception>
    internal static AnalyticsRecord? Read(BinaryReader reader)
    {
        string tag = reader.ReadString();
        Kind kind = Array.Find(Kinds, kind => kind.Tag == tag) ?? throw new InvalidDataException($"\"{tag}\" is no kind of record.");
        AnalyticsRecord? record = null;
        BinaryBlockIO.ReadBlock(reader, body =>
        {
            if (body.ReadInt32() != Version)
                return;

            string id = body.ReadString();
            object[] values = [.. kind.Fields.Select(field => field.Default switch
            {
                int => (object)body.ReadInt32(),
                double => body.ReadDouble(),
                _ => body.ReadString(),
            })];
            record = new(kind, values) { Id = id };
        });
        return record;
    }

    internal void Write(BinaryWriter writer)
    {
        writer.Write(kind.Tag);
        BinaryBlockIO.WriteBlock(writer, body =>
        {
            body.Write(Version);
            body.Write(Id);
            foreach (object value in values)
            {
                if (value is int number)
                    body.Write(number);
                else if (value is double fraction)
                    body.Write(fraction);
                else
                    body.Write((string)value);
            }
        });
    }

    internal JsonObject ToJson()
    {
        var json = new JsonObject { ["type"] = kind.Name };
        foreach (((string name, _), object value) in kind.Fields.Zip(values))
            json[name] = JsonValue.Create(value);

        json["id"] = Id;
        return json;
    }

    /// <summary>The class that the file names, the server's word, and the fields in their order.</summary>
    private sealed record Kind(string ClassName, string Name, params (string Name, object Default)[] Fields)
    {
        public string Tag => $"Velmora.{ClassName}";
    }
}
