using Velmora.Engine.Drawing;
using Velmora.Engine.UI;

namespace Velmora.UI.Framework.Widgets;

/// <summary>Takes the taps on its rectangle and draws nothing.</summary>
public sealed class InvisibleImage : Graphic
{
    protected override void BuildMesh(Mesh mesh)
    {
    }
}
