using Velmora.Scenario.Commands;
using Velmora.Stage.Layout;

namespace Velmora.Debug.Preview;

/// <summary>Finds the files that a script needs on a stage.</summary>
internal static class ScriptAssets
{
    /// <summary>In the order in which they are first needed: what the script names itself, what its figures and places are made of, and the layout's parts.</summary>
    public static IEnumerable<string> Find(IReadOnlyCollection<ScenarioCommand> commands, CanvasData layout) =>
    [
        .. commands.Select(FileIn).OfType<string>(),
        .. commands.Select(NodeIn).Distinct().Select(layout.GetNode).OfType<CanvasData.Node>().SelectMany(node => node.GetAssetsList()),
        .. layout.Includes,
    ];

    private static string? FileIn(ScenarioCommand command) => command switch
    {
        TagCommand { Rest: "speak", Arguments: [var lips, ..] } => lips,
        FunctionCommand { Name: "bgm" or "se" or "voice" or "ambient", Arguments: [var sound, ..] } => sound,
        FunctionCommand { Name: "background_anim", Arguments: [_, var motion, ..] } => motion,
        _ => null,
    };

    private static string? NodeIn(ScenarioCommand command) => command switch
    {
        TagCommand tag => tag.Name,
        FunctionCommand { Name: "background", Arguments: [var place, ..] } => place,
        FunctionCommand { Name: "canvas_add", Arguments: [_, var type, ..] } => type,
        _ => null,
    };
}
