using System.Collections;
using Velmora.Core.Constants;
using Velmora.Engine.Tasks;
using Velmora.Scenario.Commands;
using Velmora.Services;

namespace Velmora.Scenario.Running;

/// <summary>Carries out the commands that are one line each: what is said, what the modules do, waits and flags.</summary>
internal sealed class LinePlayer(CommandRunner runner)
{
    /// <summary>Asks the responders for a text, tag or function command; one that nobody takes has no effect.</summary>
    public void Offer(ScenarioCommand command)
    {
        switch (command)
        {
            case TextCommand text:
                Offer("content", [text.Speaker, text.Text, text.CharacterId, text.Position]);
                break;
            case TagCommand tag:
                Offer("character", [tag.Name, tag.Rest, .. tag.Arguments]);
                break;
            case FunctionCommand function when Offer(function.Name, function.Arguments):
                SendChoiceLog();
                break;
        }
    }

    public IEnumerator Play(TextCommand command)
    {
        Offer(command);
        yield return runner.ApplyState();
        yield return runner.Thread.WaitInput();
        GameManager.Instance.AddHistoryLog(command.Id);
    }

    public IEnumerator Play(WaitCommand command)
    {
        yield return runner.ApplyState();

        if (command.Seconds > 0)
            yield return Wait.Seconds(command.Seconds);

        if (command.WaitForInput)
            yield return runner.Thread.WaitInput();
    }

    public IEnumerator PlaySync()
    {
        yield return runner.ApplyState();

        if (PartnerLink.IsPair)
            yield return PartnerLink.Synchronise();
    }

    public IEnumerator Play(SetExpressionCommand command)
    {
        yield return runner.ApplyState();

        if (command.Expression.Length > 0)
            GameManager.Instance.SetSystemScenarioFlag(command.Expression);
    }

    public IEnumerator Play(ResetExpressionCommand command)
    {
        yield return runner.ApplyState();
        Reset(command);
    }

    /// <summary>Sets the system's own flags back.</summary>
    public static void Reset(ResetExpressionCommand command)
    {
        if (command.Choice)
            SetBack(ResetExpressionCommand.ChoiceFlags);

        if (command.Cryptograph)
        {
            SetBack(ResetExpressionCommand.CryptographFlags);
            SetBack(ResetExpressionCommand.QteFlags);
        }

        if (command.CharacterBranch)
            SetBack(ResetExpressionCommand.CharacterBranchFlags);

        static void SetBack(IEnumerable<string> flags)
        {
            foreach (string flag in flags)
                GameManager.Instance.SetSystemScenarioFlag(flag, false);
        }
    }

    private bool Offer(string name, IReadOnlyList<string> arguments)
    {
        try
        {
            foreach (CommandResponder responder in CommandThreadV1.Responders)
            {
                if (responder.ApplyCommandToState(name, arguments, SceneStateManager.GetState(), runner.Thread.Engine))
                    return true;
            }
        }
        catch (Exception error)
        {
            // One command that goes wrong must not end the story.
            Log.Exception(error);
        }

        return false;
    }

    /// <summary>The script names an option that was taken with a command of its own; the log waits for it.</summary>
    private static void SendChoiceLog()
    {
        if (string.IsNullOrEmpty(ServerLogContext.SelectId) || !ServerLogContext.ChoiceSelected)
            return;

        if (ServerLogContext.ChoicePlayType == PlayType.Group)
            ServerLogSender.SendMajorityChoiceResult();
        else if (ServerLogContext.ChoicePlayType != PlayType.Viewer)
            ServerLogSender.SendChoiceResult();
    }
}
