using Velmora.Scenario.Commands.Blocks;

namespace Velmora.Tests.UI.Game;

internal static class Choices
{
    /// <summary>A choice between texts; one that begins with "@" is a picture.</summary>
    public static ChoiceStartCommand Make(params string[] options) => Make(new ChoiceStartCommand { End = new() }, options);

    public static ChoiceStartCommand Make(ChoiceStartCommand choice, params string[] options)
    {
        choice.Options.AddRange(options.Select(option => new ChoiceCommand
        {
            End = choice.End,
            Text = option,
            AssetName = option.StartsWith('@') ? "Icon/Icon64" : "",
        }));
        return choice;
    }
}
