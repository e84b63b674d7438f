namespace Velmora.Scenario;

/// <summary>Takes the script's text, character and keyword commands; every scenario module is one.</summary>
public interface CommandResponder
{
    /// <summary>
    /// Writes what the command asks for into the scene state, never onto the stage. False when the command is not its own.
    /// A text comes as "content", a line with "@" as "character".
    /// </summary>
    bool ApplyCommandToState(string name, IReadOnlyList<string> args, SceneState state, CommandEngine? engine);

    /// <summary>Ends what is still moving, before a script starts at any position.</summary>
    void Force(bool isPlaying);

    /// <summary>Responders with a smaller order are asked first.</summary>
    int GetOrder();
}
