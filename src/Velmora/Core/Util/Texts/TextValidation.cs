namespace Velmora.Core.Util.Texts;

/// <summary>Checks what players type, and makes identifiers.</summary>
public static class TextValidation
{
    /// <summary>True for a name of 1 to <paramref name="maxLength"/> UTF-16 units that names may hold, and not of blanks alone.</summary>
    public static bool IsValidName(string name, int maxLength) =>
        !string.IsNullOrWhiteSpace(name) && name.Length <= maxLength && UnicodeRangeTable.ValidateString(name);

    /// <summary>Small letters and digits drawn at random; no secret.</summary>
    public static string RandomString(int length) =>
        length <= 0 ? "" : Random.Shared.GetString("abcdefghijklmnopqrstuvwxyz0123456789", length);
}
