namespace Velmora.Engine.UI.Layout;

/// <summary>Places children side by side, from left to right.</summary>
public sealed class RowLayout() : LineLayout(0);
