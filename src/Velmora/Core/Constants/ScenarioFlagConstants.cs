namespace Velmora.Core.Constants;

/// <summary>Names and values that stories and their saves share.</summary>
public static class ScenarioFlagConstants
{
    /// <summary>A character's outfit among its variables.</summary>
    public const string StyleKey = "style";

    /// <summary>A character's face among its variables.</summary>
    public const string ExpressionKey = "expression";

    /// <summary>Flags with this beginning, in any letter case, outlive the chapter.</summary>
    public const string EndFlagPrefix = "EFLG_";

    public const string ChapterFlagPrefix = "CFLG_";

    /// <summary>In a stage text: the name of the character whose turn the cryptograph was.</summary>
    public const string CryptographInputCharacterTag = "[CryptographInputCharacter]";

    /// <summary>In a stage text: what the player answered to the cryptograph.</summary>
    public const string CryptographInputDataTag = "[CryptographInputData]";

    public const int PurchaseQuantity = 1;
    public const int HintPurchaseQuantity = 1;
    public const int ChapterEndRecordValue = 1;
}
