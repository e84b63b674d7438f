using System.Globalization;

namespace Velmora;

/// <summary>
/// What can be said when the game is started: <c>--scene NAME</c> begins with another scene, <c>--size 828x1472</c> opens a
/// window of that size, and <c>--screenshot FILE</c> writes a picture of it after <c>--after SECONDS</c> and ends the game.
/// </summary>
internal sealed record StartOptions
{
    public string? Scene { get; init; }

    /// <summary>The size of the window in pixels; none lets it fit the display.</summary>
    public (int Width, int Height)? Size { get; init; }

    public string? Screenshot { get; init; }

    public float After { get; init; } = 1;

    public static StartOptions Read(string[] arguments) => new()
    {
        Scene = Find(arguments, "--scene"),
        Size = ReadSize(Find(arguments, "--size")),
        Screenshot = Find(arguments, "--screenshot"),
        After = float.TryParse(Find(arguments, "--after"), CultureInfo.InvariantCulture, out float seconds) ? seconds : 1,
    };

    private static (int Width, int Height)? ReadSize(string? text) =>
        text?.Split('x') is [var width, var height] && int.TryParse(width, out int x) && int.TryParse(height, out int y) ? (x, y) : null;

    private static string? Find(string[] arguments, string name)
    {
        int index = Array.IndexOf(arguments, name);
        return index >= 0 && index + 1 < arguments.Length ? arguments[index + 1] : null;
    }
}
