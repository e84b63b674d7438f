using Velmora.Core.Util.Texts;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.TextFields;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;

namespace Velmora.UI.Login;

/// <summary>Asks how the story shall call its main character, and proposes a name.</summary>
public sealed class InputNamePageWindow : HXUIWindow
{
    private const int LongestName = 10;
    private const int Man = 2;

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
        InputField!.CharacterLimit = LongestName;
        InputField.Text = proposedName = ProposeName();
        ShowWhetherNameWillDo(InputField.Text);
        UIManager.Instance.FadeCanvas(true);
    }

    public override void ExecuteAfterOneFrame() => InputField!.Ask();

    protected override void OnStart()
    {
        InputField!.Changed.Add(ShowWhetherNameWillDo);
        InputField.LimitReached.Add(() => Note.SetText(MasterDataManager.I18N("NAME_FULL")));
    }

    private static string ProposeName()
    {
        if (GameManager.Instance.PlayerName is { Length: > 0 } ofStory)
            return ofStory;

        if (UserDataManager.Instance.UserLocal.DefaultName is { Length: > 0 } ofPlayer)
            return ofPlayer;

        bool isMan = MasterDataManager.GetPlovraMasterData(AppUtility.GetPackageName())?.Sex == Man;
        return MasterDataManager.I18N(isMan ? "DEFAULT_MALE_NAME" : "DEFAULT_FEMALE_NAME");
    }

    private static bool IsValidName(string name) =>
        TextValidation.IsValidName(name, MasterDataManager.GetIntConstant("max_name_size", LongestName));

    private void ShowWhetherNameWillDo(string name)
    {
        OkButton!.Interactable = IsValidName(name);
        Note.SetText(MasterDataManager.I18N("NAME_MESSAGE"));
    }

    private void OnClickOk()
    {
        if (isNamed || !IsValidName(InputField!.Text))
            return;

        isNamed = true;
        string name = InputField.Text.Trim();
        UserDataManager.Instance.SetCharacterName(name, isProposed: name == proposedName);
        Hide();
    }
}
