namespace Velmora.Multiplayer.Rooms.Values;

/// <summary>What the partner gets for the end of a chapter. A group and its count are 0 where there is nothing.</summary>
public sealed record ChapterEndBonus(int ClearGroupId, int ClearCount, int VideoGroupId, int VideoCount, int EndingId);
