namespace Velmora.UI.Framework.Widgets;

/// <summary>Marks a scroll view in templates made elsewhere. The view itself does all the work.</summary>
public sealed class ScrollViewManager : Component;
