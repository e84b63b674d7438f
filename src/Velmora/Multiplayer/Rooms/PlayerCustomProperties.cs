/*
 * Holds one player's avatar details as typed properties on top of CustomPropertiesBase, one set
 * for each GroupPlayer. Confirmed values come in by key, and GroupPlayer.Tick marks changes as
 * sent only when the client has accepted them.
 */
namespace Velmora.Multiplayer.Rooms;

/// <summary>What a player shows to both, and changes now and then.</summary>
public sealed class PlayerCustomProperties : CustomPropertiesBase
{
    public PlayerCustomProperties()
    {
        // Arriving values are told apart by key alone, so each short key must differ from the
        // others here, as "ai" does from "ali", and be the same in both games.
        AvatarState = new(this, "as", nameof(AvatarState), 0);
        AvatarGenderIdentities = new(this, "agi", nameof(AvatarGenderIdentities), 0);
        AvatarIndex = new(this, "ai", nameof(AvatarIndex), 0);
        AvatarMatchingIdentifier = new(this, "ami", nameof(AvatarMatchingIdentifier), "");
        AvatarPlayerName = new(this, "apn", nameof(AvatarPlayerName), "");
        AvatarIsAvatarSelected = new(this, "aias", nameof(AvatarIsAvatarSelected), 0);
        AvatarLooksID = new(this, "ali", nameof(AvatarLooksID), 0);
        AvatarDefaultNameIndexState = new(this, "adnis", nameof(AvatarDefaultNameIndexState), 0);
        AvatarDefaultNameIndexList = new(this, "adnil", nameof(AvatarDefaultNameIndexList), "");
    }

    public CustomProperty<int> AvatarState { get; }

    public CustomProperty<int> AvatarGenderIdentities { get; }

    public CustomProperty<int> AvatarIndex { get; }

    public CustomProperty<string> AvatarMatchingIdentifier { get; }

    public CustomProperty<string> AvatarPlayerName { get; }

    public CustomProperty<int> AvatarIsAvatarSelected { get; }

    public CustomProperty<int> AvatarLooksID { get; }

    public CustomProperty<int> AvatarDefaultNameIndexState { get; }

    public CustomProperty<string> AvatarDefaultNameIndexList { get; }

    /// <summary>
    /// A new property does not show here by itself; it has to be added to this call.
    /// </summary>
    public string ToDebugString() => Describe("\t\t\t", AvatarState, AvatarIndex, AvatarLooksID, AvatarPlayerName);
}
