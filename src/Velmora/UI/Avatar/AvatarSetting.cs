namespace Velmora.UI.Avatar;

/// <summary>Who a player wants to be.</summary>
/// <param name="AvatarIndex">The character's place in the catalogue.</param>
/// <param name="LooksID">The place of the look among those of the character.</param>
/// <param name="PlayerName">The name that the player gave the character; empty before that.</param>
public readonly record struct AvatarSetting(int AvatarIndex, int LooksID, string PlayerName);
