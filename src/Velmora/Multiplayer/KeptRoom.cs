using Velmora.Multiplayer.Rooms;

namespace Velmora.Multiplayer;

/// <summary>
/// The room in which the player has last begun to read with a friend. Both games remember it, so that the two find each other there
/// again, whoever comes first.
/// </summary>
public static class KeptRoom
{
    private const string NameSetting = "last_room";
    private const string FriendSetting = "last_friend";

    static KeptRoom() => GameLoop.Resetting += () => IsAwaited = true;

    /// <summary>The room's whole name; empty for a player who has read with nobody yet.</summary>
    public static string Name => Settings.GetString(NameSetting);

    public static string Number => GroupRoom.NumberOf(Name);

    /// <summary>The friend's matching identifier.</summary>
    public static string Friend => Settings.GetString(FriendSetting);

    /// <summary>
    /// The player goes there without a question. Whoever has left the friend, or the place where friends meet, may look for somebody else
    /// until a story begins.
    /// </summary>
    public static bool IsAwaited { get; set; } = true;

    /// <summary>Whether there is such a room for a story.</summary>
    public static bool IsFor(string package) => package.Length > 0 && Name.LastIndexOf('_') == package.Length && Name.StartsWith(package, StringComparison.Ordinal);

    public static void Remember(string name, string friend)
    {
        Settings.SetString(NameSetting, name);
        Settings.SetString(FriendSetting, friend);
        Settings.Save();
        IsAwaited = true;
    }
}
