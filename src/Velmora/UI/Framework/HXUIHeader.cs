namespace Velmora.UI.Framework;

/// <summary>The bar above windows that name it.</summary>
public class HXUIHeader : HXUIBase;
