using Velmora.Scenario;
using Velmora.Scenario.Checking;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Parsing;

namespace Velmora.Tests.Scenario.Modules;

public sealed class VocabularyTests : ModuleTest
{
    /// <summary>Authors are told of no word that the vocabulary knows, so one that no module carries out would be passed over in silence.</summary>
    [Fact]
    public void Every_command_and_what_characters_do_is_carried_out()
    {
        IEnumerable<string> lines =
        [
            .. Vocabulary.Commands.Keys.Select(name => $"{name}(1, 1)"),
            .. Vocabulary.Operations.Keys.Select(name => $"@mira {name}(1, 1)"),
        ];
        Assert.Equal([], lines.Where(line => !ScriptParserV1.Parse(line, "test", null).TrueForAll(IsTaken)));
    }

    private static bool IsTaken(ScenarioCommand command) => command switch
    {
        FunctionCommand function => IsTaken(function.Name, function.Arguments),
        TagCommand tag => IsTaken("character", [tag.Name, tag.Rest, .. tag.Arguments]),
        _ => true,
    };

    private static bool IsTaken(string name, IReadOnlyList<string> arguments) =>
        CommandThreadV1.Responders.Any(module => module.ApplyCommandToState(name, arguments, new SceneState(), engine: null));
}
