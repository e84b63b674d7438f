using System.Text;
using System.Text.Json.Nodes;
using Velmora.Core.Util.Files;
using Velmora.Core.Util.Texts;
using Velmora.Data.User;
using Velmora.Wire;

namespace Velmora.Services.Analytics;

/// <summary>
/// Keeps records about play in a file until the server has taken them. They go with other requests, a few at a time, and only
/// with one request at once.
/// </summary>
public static class AnalyticsRecorder
{
    /// <summary>A request takes records until they have more bytes than this.</summary>
    public const int UploadByteLimit = 10_000;

    /// <summary>A file whose records have more bytes than this is not taken over into the next run.</summary>
    public const int StoredByteLimit = 100_000;

    private const int FileVersion = 0;

    private static List<AnalyticsRecord>? records;
    private static bool isSyncing;

    static AnalyticsRecorder() => GameLoop.Resetting += Forget;

    /// <summary>The name that the server has for the player in statistics; none before the first login.</summary>
    public static string? UserId { get; set; }

    /// <summary>False once the server wants no more records in this run.</summary>
    public static bool IsRecording { get; private set; } = true;

    /// <summary>True while records wait and none are on their way.</summary>
    public static bool HasPendingRecords => !isSyncing && Records.Count > 0;

    public static string AnalyticsDataPath => Path.Combine(UserDataManager.UserDataRootPath, "analytics");

    private static List<AnalyticsRecord> Records => records ??= Load();

    /// <summary>Stores a record; while recording is switched off only one that is forced.</summary>
    public static void Record(AnalyticsRecord record, bool force = false)
    {
        if (!IsRecording && !force)
            return;

        record.Id = TextValidation.RandomString(8);
        Records.Add(record);
        Save();
    }

    public static void DisableRecording() => IsRecording = false;

    public static void BeginSync() => isSyncing = true;

    public static void EndSync() => isSyncing = false;

    /// <summary>The oldest records, as the server reads them.</summary>
    public static string BuildUploadJson()
    {
        int size = 0;
        return ToJson(Records.TakeWhile(record =>
        {
            bool hasRoom = size <= UploadByteLimit;
            size += ToJson(record.ToJson()).Length;
            return hasRoom;
        }));
    }

    /// <summary>Drops the records that the server has taken. An answer that cannot be read leaves them for the next request.</summary>
    public static void Unpack(WireValue answer)
    {
        try
        {
            if (answer.Find("011002") is { } taken)
                Drop(taken.AsListOf(id => id.AsText()));
        }
        catch (FormatException fault)
        {
            Log.Warning($"The server's answer about records of play cannot be read: {fault.Message}");
        }
    }

    /// <summary>Begins anew with what the file holds, as the next run does.</summary>
    internal static void Forget()
    {
        records = null;
        isSyncing = false;
        IsRecording = true;
        UserId = null;
    }

    private static void Drop(List<string?> ids)
    {
        Records.RemoveAll(record => ids.Contains(record.Id));
        Save();
    }

    private static void Save() => FileIOManager.WriteBinary(AnalyticsDataPath, writer =>
    {
        writer.Write(FileVersion);
        writer.Write(Records.Count);
        Records.ForEach(record => record.Write(writer));
    });

    /// <summary>Of a damaged file, which is kept aside, the records before the damage stay.</summary>
    private static List<AnalyticsRecord> Load()
    {
        List<AnalyticsRecord> loaded = [];
        FileIOManager.ReadBinary(AnalyticsDataPath, reader =>
        {
            if (reader.ReadInt32() > FileVersion)
                return;

            for (int left = reader.ReadInt32(); left > 0; left--)
            {
                if (AnalyticsRecord.Read(reader) is { } record)
                    loaded.Add(record);
            }
        });

        return ToJson(loaded).Length > StoredByteLimit ? [] : loaded;
    }

    private static string ToJson(IEnumerable<AnalyticsRecord> list) =>
        ToJson(new JsonObject { ["list"] = new JsonArray([.. list.Select(record => record.ToJson())]) });

    /// <summary>In letters of one byte each, so that the length is also the size.</summary>
    private static string ToJson(JsonObject json)
    {
        var text = new StringBuilder();
        foreach (char letter in JsonHelper.ToJson(json))
            _ = letter > '~' ? text.Append($"\\u{(int)letter:X4}") : text.Append(letter);

        return text.ToString();
    }
}
