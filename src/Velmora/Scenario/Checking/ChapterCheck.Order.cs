using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Scenario.Commands.Events;
using Velmora.Scenario.Modules.Characters;

namespace Velmora.Scenario.Checking;

// What is wrong only because of what stands before it.
internal sealed partial class ChapterCheck
{
    /// <summary>What is said of somebody who is not there goes nowhere, like what is said behind the end.</summary>
    private void CheckOrder()
    {
        HashSet<string> entered = new(StringComparer.Ordinal);
        Dictionary<string, int> gone = new(StringComparer.Ordinal);
        GameOverCommand? end = null;
        foreach (ScenarioCommand command in commands)
        {
            // Here ways meet, and only the reader's game knows which one it was.
            if (command is CheckPointCommand or ConditionCommand or ConditionEndCommand or ChoiceCommand or ChoiceEndCommand or CryptographEndCommand)
                gone.Clear();
            else if (end is not null)
                Tell(command, $"Nobody comes here, for the game is over in line {end.Line}. Only a check point leads on.");

            end = command as GameOverCommand;
            switch (command)
            {
                case ChoiceStartCommand choice:
                    entered.UnionWith(FindWhoStays(choice));
                    break;
                case TagCommand { Rest: "enter" } tag:
                    entered.Add(tag.Name);
                    gone.Remove(tag.Name);
                    break;
                case TagCommand { Rest: "exit" } tag:
                    gone[tag.Name] = tag.Line;
                    break;
                case FunctionCommand { Name: "exit_characters" }:
                    foreach (string name in entered)
                        gone.TryAdd(name, command.Line);

                    break;
                case TagCommand tag when nodes.ContainsKey(tag.Name) && CharacterModule.Changes.Contains(tag.Rest):
                    if (!entered.Contains(tag.Name))
                        Tell(tag, $"\"{tag.Name}\" does not enter before this line.");
                    else if (gone.TryGetValue(tag.Name, out int line))
                        Tell(tag, $"\"{tag.Name}\" has left in line {line}.");

                    break;
            }
        }
    }

    /// <summary>Who enters behind an option that leads back is there when another one is taken, also one above it.</summary>
    private IEnumerable<string> FindWhoStays(ChoiceStartCommand choice)
    {
        ScenarioCommand[] block = [.. commands.SkipWhile(command => command != choice).TakeWhile(command => command != choice.End)];
        return block.OfType<ChoiceRestartCommand>().Any(back => back.ChoiceStart == choice)
            ? block.OfType<TagCommand>().Where(tag => tag.Rest == "enter").Select(tag => tag.Name)
            : [];
    }

    private void CheckHiding()
    {
        HashSet<string> hidden = new(StringComparer.Ordinal);
        foreach (FunctionCommand command in commands.OfType<FunctionCommand>().Where(command => command.Name is "hide_text" or "hide_ui"))
        {
            if (hidden.Add(command.Name) && command.Arguments is [""])
                Tell(command, $"\"{command.Name}()\" shows what is hidden, and nothing is: without brackets it hides.");
        }
    }

    /// <summary>A background comes as the layout has it, whatever was said before.</summary>
    private void CheckBackgrounds()
    {
        string? shown = null;
        List<FunctionCommand> said = [];
        foreach (ScenarioCommand command in commands)
        {
            if (command is FunctionCommand { Name: "background_set_var" } variable)
            {
                said.Add(variable);
            }
            else if (command is FunctionCommand { Name: "background" } change)
            {
                if (change.Arguments.FirstOrDefault() is { } next && next != shown)
                    said.ForEach(lost => Tell(lost, $"The \"background\" in line {change.Line} forgets this: it belongs below."));

                shown = change.Arguments.FirstOrDefault();
                said.Clear();
            }
            else if (command is not (FunctionCommand { Name: not "popup" } or TagCommand))
            {
                // It has been seen until here.
                said.Clear();
            }
        }
    }
}
