namespace Velmora.Core.Constants.Server;

/// <summary>The ids of the game server's commands: three digits for the group, three for the command.</summary>
public static class ApiCodeTable
{
    /// <summary>Every id that the server knows, in its order.</summary>
    public static IReadOnlyList<string> All { get; } =
    [
        .. Group("010", 1, 1), // account and player; 010002 was never given out
        .. Group("010", 3, 12),
        .. Group("020", 1, 9), // catalogue
        .. Group("030", 1, 3),
        .. Group("040", 1, 2),
        .. Group("050", 1, 36), // story progress, saves and two-player play
        .. Group("060", 1, 9), // shop
        .. Group("070", 1, 2), // languages
        .. Group("080", 1, 2), // products inside a story
        .. Group("090", 1, 1), // push subscription
        .. Group("011", 1, 8), // logs and reports
        .. Group("012", 1, 9), // development
        .. Group("013", 1, 3), // mini-games
    ];

    private static IEnumerable<string> Group(string group, int first, int last) =>
        Enumerable.Range(first, last - first + 1).Select(number => $"{group}{number:000}");
}
