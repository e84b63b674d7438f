namespace Velmora.Core.Util.Texts;

public static class StringUtility
{
    /// <summary>The first <paramref name="length"/> characters, or the whole text when it is shorter.</summary>
    public static string Left(string text, int length)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(length);
        return text.Length <= length ? text : text[..length];
    }
}
