using Velmora.Engine.UI;

namespace Velmora.UI.Framework.Widgets.Paging;

/// <summary>A row of marks, one for each page, of which that of the current page is lit. They are copies of the child "Page00".</summary>
public sealed class PageManager : HXUIComponent
{
    private const float Distance = 60;

    private readonly List<SceneObject> marks = [];
    private SceneObject? template;

    public override void Init()
    {
        marks.Clear();
        template = SceneObject.FindPath("Page00");
        template?.IsActive = false;
    }

    /// <summary>Makes the row as long as there are pages, and keeps it centred.</summary>
    public void SetCount(int count)
    {
        if (template is null)
            Init();

        for (int i = marks.Count; i < count; i++)
        {
            marks.Add(template!.Clone(SceneObject));
            marks[i].IsActive = true;
        }

        for (int i = marks.Count - 1; i >= count; i--)
        {
            marks[i].Destroy();
            marks.RemoveAt(i);
        }

        for (int i = 0; i < marks.Count; i++)
        {
            Transform mark = marks[i].Transform;
            mark.LocalPosition = mark.LocalPosition with { X = (i - ((count - 1) / 2f)) * Distance };
        }
    }

    /// <summary>Lights the mark of a page, counted from 0; outside the row none is lit.</summary>
    public void SetPage(int page)
    {
        for (int i = 0; i < marks.Count; i++)
        {
            if (marks[i].FindPath("Background/Checkmark")?.GetComponent<Image>() is { } light)
                light.Enabled = i == page;
        }
    }
}
