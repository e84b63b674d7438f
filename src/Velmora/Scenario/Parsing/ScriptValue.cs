using System.Globalization;

namespace Velmora.Scenario.Parsing;

/// <summary>How scripts write numbers and switches. Blanks around a value do not count.</summary>
public static class ScriptValue
{
    private const NumberStyles Decimal =
        NumberStyles.AllowLeadingSign | NumberStyles.AllowDecimalPoint | NumberStyles.AllowExponent;

    /// <summary>Reads a number with an optional fraction and exponent. "1,5" and "NaN" are none.</summary>
    public static bool TryNumber(string? text, out float value)
    {
        if (float.TryParse(text?.Trim(), Decimal, CultureInfo.InvariantCulture, out value) && float.IsFinite(value))
            return true;

        value = 0;
        return false;
    }

    /// <summary>Reads a time that somebody may wait for. One that is negative, or that the stage's clock would never reach, is none.</summary>
    public static bool TrySeconds(string? text, out float value)
    {
        if (TryNumber(text, out value) && value >= 0 && value * 1000 < int.MaxValue)
            return true;

        value = 0;
        return false;
    }

    public static bool TryInteger(string? text, out int value) =>
        int.TryParse(text?.Trim(), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out value);

    /// <summary>Reads "true" or "false" in any letter case.</summary>
    public static bool TrySwitch(string? text, out bool value) => bool.TryParse(text?.Trim(), out value);
}
