using Velmora.Engine.UI.Controls;
using Velmora.UI.Framework;

namespace Velmora.UI.Game.Text;

/// <summary>A list for lines that were read. The text column keeps its own, so nothing fills or opens this one yet.</summary>
public sealed class GameHistoryUI : HXUIGameComponent
{
    public SceneObject? Content { get; set; }

    public ScrollView? ScrollRect { get; set; }

    public override void Init() => Hide();
}
