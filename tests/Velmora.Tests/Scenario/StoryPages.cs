using Velmora.Core.Constants;
using Velmora.Minigames;
using Velmora.Multiplayer.Steps;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Blocks;
using Velmora.UI.Game;
using Velmora.UI.Game.Choice;

namespace Velmora.Tests.Scenario;

/// <summary>Stands in for the pages that a script opens: it tells what they offer, and the test answers.</summary>
public sealed class StoryPages : GameUIManager
{
    private readonly Dictionary<string, Action> objects = [];
    private Action<string>? answerLock;
    private Challenge? challenge;
    private ChoiceSelectPageWindow? choicePage;

    public Action<string> Tell { get; set; } = _ => { };

    /// <summary>Where the game-over page leads: on from the last check point, or ahead to the next.</summary>
    public (int ContinueId, int SkipId) GameOver { get; private set; }

    public ChoiceStartCommand? Choice { get; private set; }

    /// <summary>Who answers the choice.</summary>
    public PlayType? AnswerType { get; private set; }

    public override ChoiceSelectPageWindow? OpenChoiceSelect(
        ChoiceStartCommand choice, PlayType answerType, bool isFirstTime, int currentLife, List<int> selectedIds)
    {
        (Choice, AnswerType) = (choice, answerType);
        string limits = (choice.TimeLimit > 0 ? $" {choice.TimeLimit} seconds" : "") + (choice.LifeNum > 0 ? $" {currentLife} lives" : "");
        Tell($"choice {(isFirstTime ? "new" : "again")}{limits}");

        foreach (ChoiceCommand option in choice.Options)
            Tell($"option {option.Text}{(option.ProductKey.Length > 0 ? $" ({option.ProductKey})" : "")}"
                + (selectedIds.Contains(option.Id + 1) ? " (taken)" : ""));

        return choicePage = new SceneObject("choice", SceneObject).AddComponent<ChoiceSelectPageWindow>();
    }

    /// <summary>Takes an option by its place.</summary>
    public void Choose(int index) => choicePage!.OnAnswer!(Choice!.Options[index].Id);

    public override ChoiceObjectItem? OfferObject(string name, Action onChosen)
    {
        objects[name] = onChosen;
        return new SceneObject(name, SceneObject).AddComponent<ChoiceObjectItem>();
    }

    /// <summary>Takes an object of the stage.</summary>
    public void Touch(string name) => objects[name]();

    public override void OpenCryptograph(CryptographData data, Action<CryptographAnswer> onResult, Action onClosed)
    {
        Tell($"lock {string.Join(' ', data.DiallockData)}, {data.LifeCurrent} of {data.LifeMax} lives, {data.HintDataList.Count} hints");
        answerLock = values =>
        {
            bool isRight = values == data.DiallockCode;
            GameManager.Instance.SetSystemScenarioFlag(ScenarioSystemVariableNames.CryptographCorrect, isRight);
            data.LifeCurrent -= isRight ? 0 : 1;
            onResult(new CryptographAnswer { InputData = values });
            onClosed();
        };
    }

    public void LetTimeRunOut() => choicePage!.OnAnswer!(ChoiceStep.Abort);

    public void Answer(string values) => answerLock!(values);

    public override QTEPageWindow? OpenQTE(EventCommand command) => OpenChallenge("timing");

    public override QTEPageWindow? OpenBarrageQTE(EventCommand command) => OpenChallenge("tapping");

    public void EndChallenge(bool isWon)
    {
        GameManager.Instance.SetSystemScenarioFlag(ScenarioSystemVariableNames.QteResult, isWon);
        challenge!.End();
    }

    public override void OpenGameOver(int continueCommandId, int skipCommandId, string reason)
    {
        GameOver = (continueCommandId, skipCommandId);
        Tell($"game over, continue at {continueCommandId}, skip to {skipCommandId}");
    }

    private Challenge OpenChallenge(string kind)
    {
        Tell($"challenge {kind}");
        return challenge = new SceneObject(kind, SceneObject).AddComponent<Challenge>();
    }

    private sealed class Challenge : QTEPageWindow
    {
        public void End() => IsFinished = true;
    }
}
