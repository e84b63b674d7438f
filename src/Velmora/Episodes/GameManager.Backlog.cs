using Velmora.Data.User;
using Velmora.Scenario;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Modules;

namespace Velmora.Episodes;

// The texts that the player has read in this chapter, kept as command ids.
public sealed partial class GameManager
{
    public void AddHistoryLog(int commandId)
    {
        if (LoadedSaveData?.HistoryTextIDs is { } ids && !ids.Contains(commandId))
            ids.Add(commandId);
    }

    /// <inheritdoc cref="UserSaveData.RestoreHistory"/>
    public void RestoreHistoryLog(int restoreCommandId) => LoadedSaveData?.RestoreHistory(restoreCommandId);

    /// <summary>The texts read so far; none when there are none.</summary>
    /// <param name="withoutLastHistory">Leaves out the text at which the script stands, or that the scene still holds, since it will show again.</param>
    public List<TextCommand>? GetHistoryLog(bool withoutLastHistory)
    {
        if (LoadedSaveData?.HistoryTextIDs is not { } ids || ActiveThread.Alive() is not { } thread)
            return null;

        List<TextCommand> texts = [.. ids.Select(id => CommandThread.GetCommand(id, thread.Commands)).OfType<TextCommand>()];
        if (texts.Count == 0)
            return null;

        if (withoutLastHistory
            && (texts[^1] == thread.Commands.Take(thread.CommandId).OfType<TextCommand>().LastOrDefault()
                || texts[^1].Text == SceneStateManager.GetState().GetPermanent<UIModule.PermanentState>().text))
            texts.RemoveAt(texts.Count - 1);

        return texts;
    }
}
