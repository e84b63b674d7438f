using Velmora.Data.Master;
using Velmora.Engine.UI;
using Velmora.UI.Framework.Widgets;

namespace Velmora.UI.Matching;

/// <summary>A line to type in a terminal, with what it does.</summary>
public sealed class LineToType : Component
{
    private string line = "";

    public Label? Question { get; set; }

    public Label? Note { get; set; }

    /// <summary>Shows the line.</summary>
    public SceneObject? Box { get; set; }

    public Label? Line { get; set; }

    public SceneObject? Copy { get; set; }

    public TimedNotice? Copied { get; set; }

    /// <summary>Without a line only the words stay.</summary>
    public void Show(string question, string note, string newLine)
    {
        line = newLine;
        Question!.Text = MasterDataManager.I18N(question);
        Note!.Text = MasterDataManager.I18N(note);
        Box!.IsActive = Copy!.IsActive = line.Length > 0;

        // An address is long, and so are the names of a story and a folder: each has a line of its own.
        Line!.Text = line
            .Replace("--server ", "--server\n", StringComparison.Ordinal)
            .Replace(" --story", "\n--story", StringComparison.Ordinal)
            .Replace(" --user-folder", "\n--user-folder", StringComparison.Ordinal);
    }

    private void OnClickCopy()
    {
        Clipboard.Text = line;
        Copied!.Show();
    }
}
