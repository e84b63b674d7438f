using System.Collections;
using System.Text.RegularExpressions;
using Velmora.Engine.UI;
using Velmora.UI.Framework;

namespace Velmora.UI.Dialogs;

/// <summary>A work in the list of licences. A press on its name unfolds the text, and another one folds it.</summary>
public sealed partial class LicenceItem : HXUIComponent
{
    /// <summary>How many letters a label gets, up to the end of a line: some texts fill a book, and no frame should have much to do.</summary>
    private const int PartLength = 3000;

    private string unwritten = "";

    public Label? Title { get; set; }

    public SceneObject? Texts { get; set; }

    /// <summary>The label that is copied for each part of the text.</summary>
    public Label? Pattern { get; set; }

    /// <summary>Points to where the text is, or will be.</summary>
    public Image? Mark { get; set; }

    public void Fill(string title, string text)
    {
        Title!.Text = title;

        // A dialog has shorter lines than a file, and less room between them.
        unwritten = BrokenLine().Replace(Gap().Replace(Ruler().Replace(text, ""), "\n\n"), " ");
    }

    private void OnClick()
    {
        Texts!.IsActive = !Texts.IsActive;
        Mark!.Transform.LocalAngle = Texts.IsActive ? 180 : 0;
        if (Texts.IsActive)
            StartTask(Write());
    }

    /// <summary>Goes on where it was when the text was folded.</summary>
    private IEnumerator Write()
    {
        while (unwritten.Length > 0 && Texts!.IsActive)
        {
            int end = unwritten.Length > PartLength && unwritten.IndexOf('\n', PartLength) is > 0 and var line ? line : unwritten.Length;
            Label part = Pattern!.SceneObject.Clone(Texts).GetComponent<Label>()!;
            part.Text = unwritten[..end];
            part.SceneObject.IsActive = true;
            unwritten = unwritten[Math.Min(end + 1, unwritten.Length)..];
            yield return null;
        }
    }

    [GeneratedRegex(@"^[#=*_-]{10,}\n", RegexOptions.Multiline)]
    private static partial Regex Ruler();

    [GeneratedRegex(@"\n{3,}")]
    private static partial Regex Gap();

    /// <summary>The end of a full line whose sentence goes on in the next one.</summary>
    [GeneratedRegex(@"(?<=[^\n]{55})\n(?=[\p{L}""'(])")]
    private static partial Regex BrokenLine();
}
