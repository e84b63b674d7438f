using Velmora.Core.Constants.Templates;
using Velmora.UI.Framework;

namespace Velmora.UI.Dialogs;

/// <summary>Shows whose work the game brings along, and on which terms.</summary>
public sealed class ModalLicences : HXUIModal
{
    /// <summary>What the build writes beside the game.</summary>
    public static string TextFile => Path.Combine(AppContext.BaseDirectory, "licences.txt");

    /// <summary>The row that is copied for each work.</summary>
    public LicenceItem? Item { get; set; }

    public static ModalLicences? Show() => GlobalSceneManager.ShowModal<ModalLicences>(ModalTemplateTable.Licences);

    public override void Init()
    {
        // Before the first work stands what the file is about. Each begins with its name and a line below that.
        foreach (string work in File.ReadAllText(TextFile).Split('\f').Skip(1))
        {
            string[] parts = work.Trim('\n').Split('\n', 3);
            LicenceItem item = Item!.SceneObject.Clone(Item.SceneObject.Parent).GetComponent<LicenceItem>()!;
            item.Fill(parts[0], parts[2].TrimStart('\n'));
            item.SceneObject.IsActive = true;
        }
    }
}
