using Velmora.LocalServer.Stories;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Scenario.Commands.Events;

namespace Velmora.Scenario.Checking;

/// <summary>
/// Tells an author which choices hold up whoever cannot pay: two, for everything in them has a price, or anybody, for what is free there
/// only shows them again and is never used up. Where the time runs out, or objects are tapped, nobody has to pay.
/// </summary>
internal static class PriceCheck
{
    public static IEnumerable<string> FindMistakes(string file, IReadOnlyList<ScenarioCommand> commands, StoryData data)
    {
        ChoiceStartCommand[] choices = [.. commands.OfType<ChoiceStartCommand>().Where(choice => !choice.IsObjectChoice)];
        foreach (ChoiceStartCommand choice in choices.Where(choice => choice is { TimeLimit: < 1, Options.Count: > 0 }))
        {
            ChoiceCommand[] free = [.. choice.Options.Where(option => !data.Priced.Contains(option.ProductKey) || IsBought(option.ProductKey, choice, choices))];
            if (free.Length == 0 && data.IsForTwo)
                yield return $"{file}:{choice.Line}: Every option here has a price: a player who cannot pay misses the choice, or waits for the friend's help. Let one of them be free.";
            else if (free.Length > 0 && free.Length < choice.Options.Count && Array.TrueForAll(free, option => OnlyShowsAgain(choice, option, commands)))
                yield return $"{file}:{choice.Line}: Whoever cannot pay stays at this choice: what is free here only shows it again. Let one of these options lead on, or use them up with saveSelection:true.";
        }
    }

    /// <summary>Whether an option around a choice has sold the product: it stays bought.</summary>
    private static bool IsBought(string product, ChoiceStartCommand choice, ChoiceStartCommand[] choices) => Array.Exists(
        choices,
        outer => outer.Id < choice.Id && choice.Id < outer.End.Id && outer.Options.FindLast(option => option.Id < choice.Id)?.ProductKey == product);

    private static bool OnlyShowsAgain(ChoiceStartCommand choice, ChoiceCommand option, IReadOnlyList<ScenarioCommand> commands)
    {
        if (choice.SaveSelection || choice.LifeNum > 0)
            return false;

        int end = choice.Options.Find(next => next.Id > option.Id)?.Id ?? choice.End.Id;
        ScenarioCommand[] body = [.. commands.Where(command => command.Id > option.Id && command.Id < end)];
        return body is [.., ChoiceRestartCommand restart] && restart.ChoiceStart == choice
            && !Array.Exists(body, command => command is ConditionStartCommand or GameOverCommand);
    }
}
