namespace Velmora.Server;

/// <summary>What players who wait for the server in vain can do but try again.</summary>
/// <param name="Message">The key of the text that tells of it.</param>
/// <param name="Caption">The key of its name on the button.</param>
/// <param name="Take">Goes there.</param>
public sealed record WayOut(string Message, string Caption, Action Take);
