using System.Text.Json;

namespace Velmora.Engine.Platform;

/// <summary>Named whole numbers and texts in a JSON file that is read once and written whole.</summary>
internal sealed class ValueFile(string path, bool isPrivate)
{
    private readonly SortedDictionary<string, object> values = new(StringComparer.Ordinal);
    private bool isChanged;
    private bool isLocked;

    public static ValueFile Load(string path, bool isPrivate)
    {
        var file = new ValueFile(path, isPrivate);
        try
        {
            if (File.Exists(path))
                file.Read();
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException or FormatException)
        {
            file.BeginAnew(exception);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            file.Lock(exception);
        }

        return file;
    }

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
            SafeFile.Write(path, JsonSerializer.SerializeToUtf8Bytes(values), isPrivate);
            isChanged = false;
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path} cannot be written: {exception.Message}");
            return false;
        }
    }

    private void Read()
    {
        using JsonDocument document = JsonDocument.Parse(File.ReadAllBytes(path));
        foreach (JsonProperty property in document.RootElement.EnumerateObject())
            values[property.Name] = property.Value.ValueKind is JsonValueKind.Number ? property.Value.GetInt32() : property.Value.GetString() ?? "";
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
