using Velmora.Engine.Text;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Scenario.Commands.Events;

namespace Velmora.Scenario.Checking;

// Letters that players would see as empty boxes.
internal sealed partial class ChapterCheck
{
    /// <summary>What is wrong with the letters of a text; none when the game can show them all.</summary>
    public static string? FindLetterMistake(string? text) => FontFamily.Default.FindMissing(text ?? "") is { } letter
        ? $"The game's fonts have no \"{letter}\", so players see an empty box there."
        : null;

    private void CheckLetters()
    {
        foreach (string mistake in names.Values.Select(FindLetterMistake).OfType<string>())
            mistakes.Add($"canvas: {mistake}");

        // The options of these are things on the stage, whose names nobody reads.
        ScenarioCommand[] things = [.. commands.OfType<ChoiceStartCommand>().Where(choice => choice.IsObjectChoice).SelectMany(choice => choice.Options)];
        foreach (ScenarioCommand command in commands.Except(things))
        {
            if (TextsOf(command).Select(FindLetterMistake).FirstOrDefault(mistake => mistake is not null) is { } mistake)
                Tell(command, mistake);
        }
    }

    /// <summary>All that players read of a command.</summary>
    private static IEnumerable<string> TextsOf(ScenarioCommand command) => command switch
    {
        TextCommand text => [text.Text],
        ChoiceCommand option => [option.Text],
        CryptographStartCommand puzzle => [.. puzzle.DialLockData, .. puzzle.Hints.Select(hint => hint.Text)],
        GameOverCommand end => [end.Reason],
        FunctionCommand { Name: "popup" } popup => popup.Arguments,
        _ => [],
    };
}
