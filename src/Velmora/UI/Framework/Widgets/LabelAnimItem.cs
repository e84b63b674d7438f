using Velmora.Engine.UI;

namespace Velmora.UI.Framework.Widgets;

/// <summary>Shows a number in the label on its object.</summary>
public sealed class LabelAnimItem : HXUIComponent
{
    public int DisplayNum
    {
        get;
        set
        {
            field = value;
            UpdateNum();
        }
    }

    public void UpdateNum() => SceneObject.GetComponent<Label>().SetText($"{DisplayNum}");

    protected override void OnStart() => UpdateNum();
}
