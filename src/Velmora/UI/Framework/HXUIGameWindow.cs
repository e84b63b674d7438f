namespace Velmora.UI.Framework;

/// <summary>Something that covers a whole episode for a while.</summary>
public class HXUIGameWindow : HXUIBase;
