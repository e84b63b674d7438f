namespace Velmora.UI.Framework;

/// <summary>A part of the interface of an episode.</summary>
public class HXUIGameComponent : HXUIBase;
