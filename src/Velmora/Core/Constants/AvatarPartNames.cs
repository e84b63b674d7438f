namespace Velmora.Core.Constants;

/// <summary>The parts of an avatar that a player can choose.</summary>
public static class AvatarPartNames
{
    public const string Expression = "expression";
    public const string Hair = "hair";
    public const string LegSocks = "legsocks";
    public const string Socks = "socks";
    public const string Shoes = "shoes";
    public const string Outfit = "outfit";
}
