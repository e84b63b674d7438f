using System.Collections;
using Velmora.Core.Constants;
using Velmora.Core.Constants.Templates;
using Velmora.Engine.UI;
using Velmora.Scenario.Commands.Blocks;
using Velmora.UI.Framework;

namespace Velmora.UI.Game.Choice;

/// <summary>Shows the options of a choice in a dialog over the story.</summary>
public sealed class QuestionUI : HXUIModal
{
    private CanvasGroup? answers;

    public SceneObject? AnswersContent { get; set; }

    public override void Init()
    {
        if (GetParameter<ChoiceStartCommand>(ChoiceSelectPageWindow.PARAM_CHOICE) is not { } choice)
            return;

        answers = AnswersContent!.GetOrAddComponent<CanvasGroup>();
        foreach ((int index, ChoiceCommand option) in choice.Options.Index())
            AddOption(option, index);

        if (choice.Options.Exists(ChoiceSelectPageWindow.MustBeBought) && !GameManager.Instance.IsSolo)
            ChoiceSelectPageWindow.ShowPresentHelp(startDelay: 1);
    }

    /// <summary>For a button that leaves the story instead of answering.</summary>
    public void OnBackToHome() => GameManager.Instance.BackToHome();

    private void AddOption(ChoiceCommand option, int index)
    {
        string template = ChoiceSelectPageWindow.MustBeBought(option) ? EngineV1TemplateTable.PremiumChoice : EngineV1TemplateTable.QuestionChoice;
        HXUIManager.LoadUIBase(template, AnswersContent!, new()
        {
            [ChoiceBtnItem.PARAM_CHOICE] = new ChoiceBtnItem.ChoiceParam
            {
                ChoiceCommand = option,
                AnswerType = GameManager.Instance.IsSolo ? PlayType.Solo : PlayType.Group,
                Delay = 0.1f * (index + 1),
                OnTaken = Take,
            },
        });
    }

    private void Take(ChoiceBtnItem button)
    {
        answers!.Interactable = false;
        button.Pulse();
        StartTask(Pay());

        IEnumerator Pay()
        {
            yield return ChoicePayment.Pay(button.Option, isPaid =>
            {
                answers.Interactable = !isPaid;
                button.EndPulse();
                if (!isPaid)
                    return;

                button.Option.Execute(GameManager.Instance.Engine);
                Close();
            });
        }
    }
}
