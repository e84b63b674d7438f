namespace Velmora.UI.Framework;

/// <summary>A part that units share, such as an item of a list.</summary>
public class HXUIComponent : HXUIBase;
