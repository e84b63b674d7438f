using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.TextFields;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Game.Menu;

namespace Velmora.UI.Login;

/// <summary>Asks how the story shall call its main character, and proposes a name.</summary>
public sealed class InputNamePageWindow : HXUIWindow
{
    private bool isNamed;
    private string proposedName = "";

    public InputField? InputField { get; set; }

    public Button? OkButton { get; set; }

    /// <summary>Says what the name is for, or that no more letters fit.</summary>
    public Label? Note { get; set; }

    public override void Open()
    {
        base.Open();
        isNamed = false;
        InputField!.CharacterLimit = GameManager.LongestName;
        InputField.Text = proposedName = GameManager.Instance.ProposedName;
        ShowWhetherNameWillDo(InputField.Text);
        UIManager.Instance.FadeCanvas(true);
    }

    public override void ExecuteAfterOneFrame() => InputField!.Ask();

    private void ShowWhetherNameWillDo(string name)
    {
        OkButton!.Interactable = GameManager.IsValidName(name);
        Note.SetText(MasterDataManager.I18N("NAME_MESSAGE"));
    }

    private void OnNameFull() => Note.SetText(MasterDataManager.I18N("NAME_FULL"));

    private void OnClickMenu() => ModalCommonMenu.Show();

    private void OnClickOk()
    {
        if (isNamed || !GameManager.IsValidName(InputField!.Text))
            return;

        isNamed = true;
        string name = InputField.Text.Trim();
        UserDataManager.Instance.SetCharacterName(name, isProposed: name == proposedName);
        Hide();
    }
}
