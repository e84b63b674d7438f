using System.Text;

namespace Velmora.Debug.Preview;

/// <summary>Finds the JSON objects in a stream of bytes, however these arrive: in pieces, or several at once.</summary>
internal sealed class JsonObjects
{
    private const int LongestObject = 16 << 20;

    private readonly List<byte> current = [];
    private int depth;
    private bool isInText;
    private bool isEscaped;

    /// <summary>Takes the next bytes, and answers the objects that are whole now.</summary>
    /// <exception cref="InvalidDataException">Something else than an object begins, or one without an end.</exception>
    public List<string> Add(ReadOnlySpan<byte> bytes)
    {
        List<string> whole = [];
        foreach (byte letter in bytes)
        {
            if (depth == 0 && letter is (byte)' ' or (byte)'\t' or (byte)'\r' or (byte)'\n')
                continue;

            if (depth == 0 && letter != '{')
                throw new InvalidDataException("It is no JSON object.");

            if (current.Count == LongestObject)
                throw new InvalidDataException("It has no end.");

            current.Add(letter);
            Follow(letter);
            if (depth > 0)
                continue;

            whole.Add(Encoding.UTF8.GetString([.. current]));
            current.Clear();
        }

        return whole;
    }

    private void Follow(byte letter)
    {
        if (isEscaped)
            isEscaped = false;
        else if (isInText && letter == '\\')
            isEscaped = true;
        else if (letter == '"')
            isInText = !isInText;
        else if (!isInText && letter is (byte)'{' or (byte)'}')
            depth += letter == '{' ? 1 : -1;
    }
}
