using System.Security.Cryptography;
using System.Text.Json;

namespace Velmora.Engine.Platform;

/// <summary>
/// Named whole numbers and texts in a JSON file that is read once and written whole. A private one has a checksum, and a copy
/// beside it for the day when that is wrong.
/// </summary>
internal sealed class ValueFile(string path, bool isPrivate)
{
    private const string Checksum = "checksum";

    private readonly SortedDictionary<string, object> values = new(StringComparer.Ordinal);
    private bool isChanged;
    private bool isLocked;

    public static ValueFile Load(string path, bool isPrivate)
    {
        var file = new ValueFile(path, isPrivate);
        try
        {
            if (File.Exists(path))
                file.Read(path);
            else
                file.TakeCopy();
        }
        catch (Exception exception) when (IsDamage(exception))
        {
            file.BeginAnew(exception);
            file.TakeCopy();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            file.Lock(exception);
            file.TakeCopy();
        }

        return file;
    }

    private string CopyPath => path + ".copy";

    public T? Get<T>(string name) => values.TryGetValue(name, out object? value) && value is T typed ? typed : default;

    public bool Has(string name) => values.ContainsKey(name);

    public void Set(string name, object value)
    {
        if (values.TryGetValue(name, out object? old) && old.Equals(value))
            return;

        values[name] = value;
        isChanged = true;
    }

    public void Delete(string name) => isChanged |= values.Remove(name);

    /// <summary>Writes what changed since the last time; false when that failed.</summary>
    public bool Save()
    {
        if (!isChanged)
            return true;

        if (isLocked)
            return false;

        try
        {
            byte[] content = isPrivate ? Serialize([.. values, new(Checksum, FindChecksum())]) : Serialize(values);
            SafeFile.Write(path, content, isPrivate);
            if (isPrivate)
                SafeFile.Write(CopyPath, content, isPrivate);

            isChanged = false;
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path} cannot be written: {exception.Message}");
            return false;
        }
    }

    private static bool IsDamage(Exception exception) => exception is JsonException or InvalidOperationException or FormatException;

    private static byte[] Serialize(IEnumerable<KeyValuePair<string, object>> values) =>
        JsonSerializer.SerializeToUtf8Bytes(values.ToDictionary(StringComparer.Ordinal));

    private string FindChecksum() => Convert.ToHexStringLower(SHA256.HashData(Serialize(values)));

    private void Read(string file)
    {
        using JsonDocument document = JsonDocument.Parse(SafeFile.Read(file));
        foreach (JsonProperty property in document.RootElement.EnumerateObject())
            values[property.Name] = property.Value.ValueKind is JsonValueKind.Number ? property.Value.GetInt32() : property.Value.GetString() ?? "";

        if (isPrivate && values.Remove(Checksum, out object? checksum) && !checksum.Equals(FindChecksum()))
            throw new FormatException("The checksum is wrong.");
    }

    /// <summary>Goes on with the copy, where there is a sound one.</summary>
    private void TakeCopy()
    {
        if (!isPrivate || !File.Exists(CopyPath))
            return;

        try
        {
            Read(CopyPath);
            isChanged = true;
        }
        catch (Exception exception) when (IsDamage(exception) || exception is IOException or UnauthorizedAccessException)
        {
            values.Clear();
            Log.Error($"{CopyPath} is of no use either: {exception.Message}");
        }
    }

    private void BeginAnew(Exception damage)
    {
        values.Clear();
        isLocked = !SafeFile.PutAside(path, damage);
    }

    /// <summary>What cannot be read now may be readable at the next start, so this run must not replace it.</summary>
    private void Lock(Exception reason)
    {
        Log.Error($"{path} cannot be read, so changes last only for this run: {reason.Message}");
        isLocked = true;
    }
}
