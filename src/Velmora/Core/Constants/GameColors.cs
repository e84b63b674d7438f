using Velmora.Engine.Drawing;

namespace Velmora.Core.Constants;

/// <summary>What is seen while no template is; all other colours stand in content/Styles.xml.</summary>
public static class GameColors
{
    public static readonly Color Night = Color.Hex(0x1C2544FF);
}
