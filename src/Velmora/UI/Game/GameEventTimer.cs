using Velmora.UI.Framework;

namespace Velmora.UI.Game;

/// <summary>The countdown that choices and puzzles share.</summary>
public sealed class GameEventTimer : HXUIBase;
