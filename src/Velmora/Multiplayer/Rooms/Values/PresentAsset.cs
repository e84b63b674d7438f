namespace Velmora.Multiplayer.Rooms.Values;

/// <summary>A present for the partner, which the server has already moved.</summary>
public sealed record PresentAsset(int AssetGroupId, int Count);
