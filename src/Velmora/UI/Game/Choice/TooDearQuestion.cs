using System.Collections;
using Velmora.Core.Constants;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Multiplayer;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Scenario.Running;
using Velmora.UI.Dialogs;

namespace Velmora.UI.Game.Choice;

/// <summary>
/// Asks whoever can pay for none of the options that are left whether to read on without them. Nobody has to decide now: the choice stays,
/// and each tap on an option asks again.
/// </summary>
internal static class TooDearQuestion
{
    /// <summary>Asks until the player has answered, or can pay: a free ticket or a present may come meanwhile.</summary>
    /// <param name="choice">The choice.</param>
    /// <param name="taken">Where the options lead that were taken before.</param>
    /// <param name="answerType">Who answers.</param>
    /// <param name="onReadOn">Called when the player would rather read on.</param>
    public static IEnumerator Ask(ChoiceStartCommand choice, List<int> taken, PlayType answerType, Action onReadOn)
    {
        ModalMessage? question = ModalMessage.Show(new()
        {
            [ModalMessage.PARAM_TITLE_TEXT] = MasterDataManager.I18N("CHOICE_READ_ON_TITLE"),
            [ModalMessage.PARAM_MESSAGE_TEXT] = string.Join("\n\n", Explain(choice, taken, answerType)),
            [ModalMessage.PARAM_OKBTN_TEXT] = MasterDataManager.I18N("CHOICE_READ_ON"),
            [ModalMessage.PARAM_CANCELBTN_TEXT] = MasterDataManager.I18N("MENU_STAY"),
            [ModalMessage.PARAM_IS_FAREWELL] = true,
            [ModalMessage.PARAM_CALLBACK_OK] = onReadOn,
            [ModalMessage.PARAM_CALLBACK_CANCEL] = ModalMessage.JustClose,
        });
        question?.GivesWay = true;
        try
        {
            while (question.Alive() is not null && !ChoicePayment.CanPayForAny(choice, taken))
                yield return null;
        }
        finally
        {
            question.Alive()?.Hide();
        }
    }

    /// <summary>What is lacking, and how it can come.</summary>
    private static IEnumerable<string> Explain(ChoiceStartCommand choice, List<int> taken, PlayType answerType)
    {
        yield return MasterDataManager.I18N("CHOICE_READ_ON_MESSAGE");

        if (UserDataManager.Instance.IsRefillingTicket
            && choice.Options.Exists(option => ChoicePayment.CanTake(option, taken) && ChoicePayment.FindOffer(option) is { IsForRubies: false }))
            yield return MasterDataManager.I18N("CHOICE_READ_ON_TICKET");

        if (PartnerLink.IsPair)
            yield return PartnerName.Fill(MasterDataManager.I18N(answerType is PlayType.SoloNoSync ? "CHOICE_READ_ON_PRESENT" : "CHOICE_READ_ON_BOTH"));
    }
}
