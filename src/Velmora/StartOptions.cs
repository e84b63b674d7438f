using System.Globalization;

namespace Velmora;

/// <summary>
/// What can be said when the game is started: <c>--scene NAME</c> begins with another scene, and
/// <c>--screenshot FILE</c> writes a picture of the window after <c>--after SECONDS</c> and ends the game.
/// </summary>
internal sealed record StartOptions
{
    public string? Scene { get; init; }

    public string? Screenshot { get; init; }

    public float After { get; init; } = 1;

    public static StartOptions Read(string[] arguments) => new()
    {
        Scene = Find(arguments, "--scene"),
        Screenshot = Find(arguments, "--screenshot"),
        After = float.TryParse(Find(arguments, "--after"), CultureInfo.InvariantCulture, out float seconds) ? seconds : 1,
    };

    private static string? Find(string[] arguments, string name)
    {
        int index = Array.IndexOf(arguments, name);
        return index >= 0 && index + 1 < arguments.Length ? arguments[index + 1] : null;
    }
}
