using Velmora.Core.Constants;
using Velmora.Minigames.Challenges;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Events;
using Velmora.Scenario.Running;
using Velmora.Services;
using Velmora.UI.Framework;

namespace Velmora.UI.Game;

/// <summary>The page on which a challenge is played. It puts the result into the story's flag and shows it.</summary>
public class QTEPageWindow : StoryPageWindow
{
    /// <summary>The command that asks for the challenge.</summary>
    public const string PARAM = "Param";

    private const string ItemFolder = "Items/QTE/";

    private QTEItem? qteItem;
    private bool isRestarted;

    /// <summary>The story knows the result, which the page still shows.</summary>
    private bool isDecided;

    private bool isResultSkipped;

    /// <summary>True once the result has been shown.</summary>
    public bool IsFinished { get; protected set; }

    /// <summary>Holds the challenge, and then its result.</summary>
    public SceneObject? Middle { get; set; }

    public override void Open()
    {
        base.Open();
        Begin();
    }

    /// <summary>For a control of the template: begins the challenge anew, once. After that it only spares the player the result.</summary>
    public void Restart()
    {
        if (isRestarted)
        {
            isResultSkipped = true;
            IsFinished |= isDecided;
            return;
        }

        isRestarted = true;
        isDecided = false;
        EndChallenge();
        if (GetParameter<object>(PARAM) is ScenarioCommand command)
            EventMemory.Forget(command);

        CommandRunner.SavePlace();
        Middle!.DestroyChildren();
        Begin();
    }

    /// <summary>The player may leave the story in the middle of a challenge.</summary>
    public override void OnFinal()
    {
        EndChallenge();
        base.OnFinal();
    }

    private void EndChallenge()
    {
        if (qteItem.Alive() is { SceneObject.IsActive: true } item)
            item.Hide();
    }

    private void Begin()
    {
        (string template, QTEItem.QTEParam param) = GetParameter<object>(PARAM) switch
        {
            TimingQteCommand timing => ("QTETiming", new QTEItem.QTEParam
            {
                CbDecided = won => Decide(timing, won),
                CbFinished = won => OpenResult("QTETiming", won, duration: 1),
                PointInterval = timing.PointInterval,
                SuccessRange = timing.SuccessRange,
                SuccessAngle = timing.SuccessAngle,
                Picture = timing.BeamPath,
                Target = timing.TargetPath,
            }),
            BarrageQteCommand barrage => ("QTEBarrage", new QTEItem.QTEParam
            {
                CbDecided = won => Decide(barrage, won),
                CbFinished = won => OpenResult("QTEBarrage", won, duration: 0.1f),
                TargetCount = barrage.TargetCount,
                TimeLimit = barrage.TimeLimit,
                Picture = barrage.WheelPath,
                Progress = EventMemory.Recall(barrage),
            }),
            var other => throw new InvalidOperationException($"{this} knows no challenge for {other}."),
        };
        qteItem = Load<QTEItem>(template + "Item", new() { [QTEItem.PARAM] = param });
    }

    /// <summary>Whoever leaves from now on comes back to the outcome, not to the challenge.</summary>
    private static void Decide(ScenarioCommand challenge, bool isSuccess)
    {
        GameManager.Instance.SetSystemScenarioFlag(ScenarioSystemVariableNames.QteResult, isSuccess);
        EventMemory.Recall(challenge).IsDecided = true;
        CommandRunner.SavePlace();
    }

    private void OpenResult(string template, bool isSuccess, float duration)
    {
        ServerLogContext.QTEIsCleared = isSuccess ? "1" : "0";
        ServerLogContext.QTERemainTime = null;
        isDecided = true;
        IsFinished = isResultSkipped;
        qteItem!.Hide();
        Load<QTEResultItem>(template + "ResultItem", new()
        {
            [QTEResultItem.PARAM] = new QTEResultItem.ResultParam
            {
                IsSuccess = isSuccess,
                Duration = duration,
                CbFinished = () => IsFinished = true,
            },
        });
    }

    private T Load<T>(string template, UIParameters parameters)
        where T : HXUIBase =>
        HXUIManager.LoadUIBase(ItemFolder + template, Middle!, parameters) as T
        ?? throw new InvalidOperationException($"There is no {typeof(T).Name} in {ItemFolder}{template}.");
}
