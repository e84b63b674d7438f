using System.Numerics;
using Velmora.Data.Master;
using Velmora.Engine.UI.Controls;

namespace Velmora.UI.Framework.Widgets.Lists;

/// <summary>
/// The options of a question, in a scroll view. Each row is a copy of the child "Item00" and has two marks: "Radio" where one
/// option can be chosen, "Check" where several can.
/// </summary>
public sealed class ListManager : HXUIComponent
{
    private readonly List<SceneObject> rows = [];
    private SceneObject? content;
    private SceneObject? template;

    /// <summary>Goes back to its top with every new question.</summary>
    public ScrollView? Scroll { get; set; }

    public override void Init()
    {
        SetCount(0);
        content = SceneObject.FindPath("Viewport/Content");
        template = SceneObject.FindPath("Item00");
        template?.IsActive = false;
    }

    /// <summary>Makes the list hold so many rows. Those that stay keep what they show.</summary>
    public void SetCount(int count)
    {
        Scroll?.Position = Vector2.UnitY;
        while (rows.Count < count && template is not null && content is not null)
        {
            SceneObject row = template.Clone(content);
            row.IsActive = true;
            rows.Add(row);
            row.Child<ToggleCheckItem>("Check")?.AddCheckGroup();
        }

        while (rows.Count > count)
        {
            SceneObject row = rows[^1];
            rows.RemoveAt(rows.Count - 1);
            row.Child<ToggleCheckItem>("Check")?.RemoveCheckGroup();
            row.Destroy();
        }

        SceneObject.GetComponentBelow<CheckGroupItem>()?.ResetFlag();
    }

    /// <summary>Sets up a row: its text, its kind of mark, and whether that is on.</summary>
    public void SetItem(int row, QuestionKind kind, string textKey, bool isOn)
    {
        if (row >= rows.Count)
            return;

        if (kind is QuestionKind.SingleChoice or QuestionKind.MultipleChoice)
        {
            // A mark that comes back as it was in another question would turn off the one above it.
            FindMark(row, kind)?.IsChecked = isOn;
            rows[row].FindPath("Radio")?.IsActive = kind is QuestionKind.SingleChoice;
            rows[row].FindPath("Check")?.IsActive = kind is QuestionKind.MultipleChoice;
        }

        rows[row].GetComponent<LabelItem>()?.SetLabelText("label", MasterDataManager.I18N(textKey));
    }

    /// <summary>Whether a row's mark of this kind is on.</summary>
    public bool GetFlag(int row, QuestionKind kind) => row < rows.Count && FindMark(row, kind)?.IsChecked == true;

    private ToggleCheckItem? FindMark(int row, QuestionKind kind) => kind switch
    {
        QuestionKind.SingleChoice => rows[row].FindComponent<ToggleCheckItem>("Radio"),
        QuestionKind.MultipleChoice => rows[row].FindComponent<ToggleCheckItem>("Check"),
        _ => null,
    };
}
