namespace Velmora.Shop;

/// <summary>Marks the place of the player's points in shops made elsewhere. The game's own shop has none.</summary>
public sealed class ShopPointItem : Component;
