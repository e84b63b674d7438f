using System.Globalization;

namespace Velmora.Data.Stories;

/// <summary>
/// Works out the arithmetic that flag conditions come down to: numbers, brackets, "- * / % + -" and comparisons, in that
/// order of binding. A comparison counts as 1 or 0.
/// </summary>
internal ref struct FlagExpression
{
    private const int MaxDepth = 100;

    /// <summary>The operators from the loosest to the tightest; the longer of two comes first.</summary>
    private static readonly string[][] Levels = [["=", "!="], ["<=", "<", ">=", ">"], ["+", "-"], ["*", "/", "%"]];

    private readonly ReadOnlySpan<char> text;
    private int position;
    private int depth;

    private FlagExpression(ReadOnlySpan<char> text) => this.text = text;

    private readonly record struct Value(double Number, bool IsTruth = false)
    {
        public static Value Truth(bool truth) => new(truth ? 1 : 0, true);

        public bool Holds => Number != 0 && !double.IsNaN(Number);
    }

    /// <summary>The value of the expression; not a number when it is not valid.</summary>
    public static double Evaluate(ReadOnlySpan<char> text) => TryEvaluate(text, out double value) ? value : double.NaN;

    /// <summary>False for a text that is no expression. One that is can still have no value, as "0 / 0" has none.</summary>
    public static bool TryEvaluate(ReadOnlySpan<char> text, out double result)
    {
        var expression = new FlagExpression(text);
        bool isValid = expression.TryOperation(0, out Value value) && expression.IsAtEnd();
        result = value.Number;
        return isValid;
    }

    private bool TryOperation(int level, out Value left)
    {
        if (level == Levels.Length)
            return TryOperand(out left);

        if (!TryOperation(level + 1, out left))
            return false;

        while (TakeOperator(Levels[level]) is { } name)
        {
            if (!TryOperation(level + 1, out Value right))
                return false;

            left = Combine(name, left, right);
        }

        return true;
    }

    private bool TryOperand(out Value value)
    {
        int sign = 0;

        while (Take("-"))
            sign = sign == -1 ? 1 : -1;

        bool valid = Take("(") ? TryBrackets(out value) : TryNumber(out value);

        if (sign != 0)
            value = new Value(sign * value.Number);

        return valid;
    }

    private bool TryBrackets(out Value value)
    {
        value = default;

        if (++depth > MaxDepth || !TryOperation(0, out value))
            return false;

        depth--;
        return Take(")");
    }

    private bool TryNumber(out Value value)
    {
        int start = position;

        while (position < text.Length && (char.IsAsciiDigit(text[position]) || text[position] == '.'))
            position++;

        bool valid = double.TryParse(
            text[start..position], NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out double number);
        value = new Value(number);
        return valid;
    }

    private string? TakeOperator(string[] names)
    {
        foreach (string name in names)
            if (Take(name))
                return name;

        return null;
    }

    private bool Take(string token)
    {
        if (IsAtEnd() || !text[position..].StartsWith(token, StringComparison.Ordinal))
            return false;

        position += token.Length;
        return true;
    }

    private bool IsAtEnd()
    {
        while (position < text.Length && text[position] is ' ' or '\t' or '\r' or '\n')
            position++;

        return position == text.Length;
    }

    private static Value Combine(string name, Value left, Value right) => name switch
    {
        "=" => Value.Truth(AreEqual(left, right)),
        "!=" => Value.Truth(!AreEqual(left, right)),
        "<" => Value.Truth(left.Number < right.Number),
        "<=" => Value.Truth(left.Number <= right.Number),
        ">" => Value.Truth(left.Number > right.Number),
        ">=" => Value.Truth(left.Number >= right.Number),
        "+" => new Value(left.Number + right.Number),
        "-" => new Value(left.Number - right.Number),
        "*" => new Value(left.Number * right.Number),
        "/" => new Value(left.Number / right.Number),
        _ => new Value(left.Number % right.Number),
    };

    /// <summary>Beside a comparison a number only counts as true or false: "2 = (1 = 1)" holds.</summary>
    private static bool AreEqual(Value left, Value right) =>
        left.IsTruth || right.IsTruth ? left.Holds == right.Holds : left.Number == right.Number;
}
