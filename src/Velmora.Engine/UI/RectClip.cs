using Velmora.Engine.Objects;

namespace Velmora.Engine.UI;

/// <summary>Cuts off whatever lies below its object but outside its rectangle; no tap meets it there either.</summary>
public sealed class RectClip : Component;
