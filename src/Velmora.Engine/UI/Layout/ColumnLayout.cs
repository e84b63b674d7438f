namespace Velmora.Engine.UI.Layout;

/// <summary>Places children one below the other.</summary>
public sealed class ColumnLayout() : LineLayout(1);
