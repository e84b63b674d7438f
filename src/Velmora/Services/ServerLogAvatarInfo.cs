namespace Velmora.Services;

/// <summary>The player's figure and its name, as the server's log knows them.</summary>
public sealed record ServerLogAvatarInfo
{
    public string? Character { get; init; }

    public string? Look { get; init; }

    public string? Name { get; init; }
}
