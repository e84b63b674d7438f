using Velmora.Engine.UI.Controls;

namespace Velmora.UI.Framework.Widgets.Lists;

/// <summary>The scroll view of a page that is as long as its content.</summary>
public sealed class TopScrollRect : ScrollView;
