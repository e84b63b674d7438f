namespace Velmora.UI.Framework;

/// <summary>The bar below windows that name it.</summary>
public class HXUIFooter : HXUIBase;
