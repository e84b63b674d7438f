using Velmora.Scenario;
using Velmora.Scenario.Checking;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Parsing;
using Velmora.Tests.Stories;

namespace Velmora.Tests.Scenario;

public sealed class VocabularyTests : PlayTest
{
    /// <summary>Authors are told of no command that the vocabulary knows, so one that nobody carries out would be passed over in silence.</summary>
    [Fact]
    public void Every_command_is_carried_out()
    {
        WriteStory("() One.");
        OpenTitle();
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Contains(": One."));

        string[] idle = [.. Vocabulary.Commands.Keys
            .SelectMany(name => ScriptParserV1.Parse($"{name}(1, 1, 1)", "test", null))
            .OfType<FunctionCommand>()
            .Where(command => !CommandThreadV1.Responders.Any(module => module.ApplyCommandToState(command.Name, command.Arguments, new SceneState(), null)))
            .Select(command => command.Name)];
        Assert.Equal([], idle);
    }
}
