namespace Velmora.UI.Avatar;

/// <summary>Which names are proposed for a character.</summary>
public enum GenderIdentity : byte
{
    Unknow = 0,
    Male = 1,
    Female = 2,
}
