using Velmora.Core.Util.Display;
using Velmora.Data.User;
using Velmora.Engine.UI;
using Velmora.Scenario.Commands;
using Velmora.UI.Framework;

namespace Velmora.UI.Game.Text;

/// <summary>A classic text box, which shows one line at a time. It serves where a template carries it in place of the column.</summary>
public sealed class GameTextUI : HXUIGameComponent, GameTextDisplay
{
    private const string BigFontSetting = "useBigFont";
    private const int BigFontSize = 34;
    private const int SmallFontSize = 30;

    private readonly TextTyping typing;

    public GameTextUI() => typing = new(this, () => Context);

    public static bool UseBigFont
    {
        get => Settings.GetInt(BigFontSetting) == 1;
        set
        {
            Settings.SetInt(BigFontSetting, value ? 1 : 0);
            Settings.Save();
        }
    }

    public SceneObject? SpeakerBox { get; set; }

    public Label? SpeakerName { get; set; }

    public Label? Context { get; set; }

    public Image? TextBg { get; set; }

    public Image? SpeakerBg { get; set; }

    public float DialogBoxAlpha
    {
        get;
        set
        {
            field = Math.Clamp(value, 0, 1);
            TextBg?.SetAlpha(field);
            SpeakerBg?.SetAlpha(field);
        }
    } = 1;

    /// <summary>Lets texts appear letter by letter.</summary>
    public bool UseTypeAnimation
    {
        get => typing.IsWanted;
        set => typing.IsWanted = value;
    }

    public bool TypeWriting => typing.IsWriting;

    public override void Init()
    {
        SetSpeakerName("");
        SetContext("", useTypeAnimation: false, letterInterval: 0);
        DialogBoxAlpha = UserDataManager.FindInstance()?.UserLocal.DialogBoxAlpha ?? 1;
        Context?.FontSize = UseBigFont ? BigFontSize : SmallFontSize;
    }

    public string GetSpeakerName() => SpeakerName?.Text ?? "";

    public void SetSpeakerName(string speakerName)
    {
        SpeakerBox?.IsActive = speakerName.Length > 0;
        SpeakerName.SetText(speakerName);
    }

    public string GetContext() => Context?.Text ?? "";

    public void SetContext(string text, bool useTypeAnimation, float letterInterval) => typing.Show(text, useTypeAnimation, letterInterval);

    public void RestartAnimation() => typing.Restart();

    /// <summary>For a control of the template: the story stands still.</summary>
    public void OnPause() => GameManager.Instance.Pause();

    public void CompleteTypeAnimation() => typing.Complete();

    // The box keeps no lines and has no sides.
    public void AddDialog(string speakerName, string nameColor, string characterId, string position)
    {
    }

    public void ClearDialog()
    {
    }

    public void RestoreLogHistory(IReadOnlyCollection<TextCommand>? lines)
    {
    }

    public void ChangePosition(string position)
    {
    }
}
