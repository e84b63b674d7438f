using Velmora.Engine.UI;

namespace Velmora.UI.Framework.Widgets;

/// <summary>Writes texts into the labels of a template by their names; where there is no such label nothing happens.</summary>
public sealed class LabelItem : Component
{
    public void SetLabelText(string labelName, string text) => SceneObject.Child<Label>(labelName).SetText(text);

    /// <summary>The same for a label below the object at a path.</summary>
    public void SetObjectLabelText(string path, string labelName, string text) =>
        SceneObject.FindPath(path)?.Child<Label>(labelName).SetText(text);

    public void SetText(string text) => SceneObject.GetComponent<Label>().SetText(text);

    public void SetPage(int page, int count) => SetLabelText("label", $"{page}/{count}");
}
