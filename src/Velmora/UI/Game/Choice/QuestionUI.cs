using System.Collections;
using Velmora.Core.Constants;
using Velmora.Core.Constants.Templates;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.UI;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Steps;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Scenario.Running;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;

namespace Velmora.UI.Game.Choice;

/// <summary>Shows the options of a choice in a dialog over the story. Two go on once they have taken the same one.</summary>
public sealed class QuestionUI : HXUIModal
{
    private CanvasGroup? answers;
    private ChoiceStep? choice;
    private ChoiceBtnItem? taken;
    private ModalWaitingScenario? wait;

    public SceneObject? AnswersContent { get; set; }

    public override void Init()
    {
        if (GetParameter<ChoiceStartCommand>(ChoiceSelectPageWindow.PARAM_CHOICE) is not { } start)
            return;

        answers = AnswersContent!.GetOrAddComponent<CanvasGroup>();
        foreach ((int index, ChoiceCommand option) in start.Options.Index())
            AddOption(option, index);

        if (start.Options.Exists(ChoicePayment.MustBeBought) && PartnerLink.IsPair)
            ChoiceSelectPageWindow.ShowPresentHelp(startDelay: 1);

        StartTask(Ask());
    }

    /// <summary>For a button that leaves the story instead of answering.</summary>
    public void OnBackToHome() => GameManager.Instance.BackToHome();

    private void AddOption(ChoiceCommand option, int index)
    {
        string template = ChoicePayment.MustBeBought(option) ? EngineV1TemplateTable.PremiumChoice : EngineV1TemplateTable.QuestionChoice;
        HXUIManager.LoadUIBase(template, AnswersContent!, new()
        {
            [ChoiceBtnItem.PARAM_CHOICE] = new ChoiceBtnItem.ChoiceParam
            {
                ChoiceCommand = option,
                AnswerType = PartnerLink.IsPair ? PlayType.Group : PlayType.Solo,
                Delay = 0.1f * (index + 1),
                OnTapped = Take,
            },
        });
    }

    private IEnumerator Ask()
    {
        do
        {
            choice = new ChoiceStep(PartnerLink.IsPair ? PartnerLink.Controller.Steps : null, PlayType.Group)
            {
                OnMet = static () => { },
                CanPay = _ => ChoicePayment.CanPay(taken!.Option),
                Pay = (_, onPaid) => ChoicePayment.Pay(taken!.Option, onPaid),
                ShowPartnerAnswer = static _ => throw new InvalidOperationException("Nobody only watches a question in a dialog."),
                AskAgain = (_, isUpToPartner) =>
                {
                    ChoicePayment.TellRefusal(taken!.Option, isUpToPartner);
                    AskAgain();
                },
            };
            yield return choice.Run();
            if (choice.IsMatch)
                continue;

            AnnounceNotice.Show(string.Format(MasterDataManager.I18N("CHOICE_NO_MATCH"), PartnerName.AtStart));
            AskAgain();
        }
        while (!choice.IsMatch);

        wait.Alive()?.Hide();
        UserDataManager.Instance.UserLocal.IsChoiced = true;
        taken!.Option.Execute(GameManager.Instance.Engine);
        Close();
    }

    private void Take(ChoiceBtnItem button)
    {
        if (!ChoicePayment.Prepare(button.Option))
            return;

        taken = button;
        answers!.Interactable = false;
        button.Pulse();
        if (PartnerLink.IsPair)
            wait = ModalWaitingScenario.Show(ModalWaitingScenario.Visibility.None);

        choice!.Answer(button.CommandId);
    }

    private void AskAgain()
    {
        wait.Alive()?.Hide();
        taken!.EndPulse();
        answers!.Interactable = true;
    }
}
