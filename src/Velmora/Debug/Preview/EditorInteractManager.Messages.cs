using System.Text;
using System.Text.Json.Nodes;
using Velmora.Core.Util.Files;
using Velmora.Data.Resources;
using Velmora.Scenario;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Parsing;
using Velmora.Server.Transport;
using Velmora.Stage.Layout;

namespace Velmora.Debug.Preview;

// What an editor can ask for. Each message is a JSON object, and some are answered with one.
public sealed partial class EditorInteractManager
{
    /// <summary>Takes a message. The answer is a text, or none where the message wants none.</summary>
    public string? InstantMessage(string text)
    {
        if (JsonHelper.FromJson(text) is JsonObject message)
            return EditorMessage.Read(message) is { Command.Length: > 0 } known ? OnMessage(known) : null;

        Log.Error($"Error: invalid messaage: {text}");
        return null;
    }

    /// <summary>Carries out a command; one that nobody knows does nothing.</summary>
    public string? OnMessage(EditorMessage message)
    {
        try
        {
            return CarryOut(message);
        }
        catch (Exception fault) when (fault is FormatException or IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Error($"{message.Command}: {fault.Message}");
            return Answer(message, "", fault.Message);
        }
    }

    /// <summary>The text of an answer; empty where the editor has not numbered its request.</summary>
    /// <param name="requestId">The editor's number for the request.</param>
    /// <param name="result">JSON, or nothing.</param>
    /// <param name="error">What went wrong; empty when all went well.</param>
    public static string MakeAnswer(string requestId, string result, string error)
    {
        if (requestId.Length == 0)
            return "";

        string outcome = error.Length > 0 ? $"false, \"error\" : {JsonHelper.ToJson(error)}"
            : result.Length > 0 ? $"true, \"result\" : {result}"
            : "true";
        return $$"""{ "requestID" : {{JsonHelper.ToJson(requestId)}}, "success" : {{outcome}} }""";
    }

    public static string DecodeBase64(string text) => Encoding.UTF8.GetString(Convert.FromBase64String(text));

    /// <summary>Changes one value of the present scene state.</summary>
    /// <param name="path">The names that lead to it, with dots between them. One that leads nowhere changes nothing.</param>
    /// <param name="value">A text, a number or a truth.</param>
    /// <param name="state">Takes over the changed scene state.</param>
    /// <param name="create">Whether it takes it over in place of all that it holds.</param>
    public static void SetStateValue(string path, object? value, ref SceneState state, bool create)
    {
        string[] names = path.Split('.');
        JsonNode? tree = JsonHelper.FromJson(SceneStateManager.GetState().ToJson());
        JsonNode? place = names[..^1].Aggregate(tree, (node, name) => (node as JsonObject)?[name]);
        if (place is JsonObject owner && owner.ContainsKey(names[^1]) && value is string or int or float or bool)
            owner[names[^1]] = JsonHelper.FromJson(JsonHelper.ToJson(value));

        if (create)
            state = new SceneState();

        state.FromJson(JsonHelper.ToJson(tree));
    }

    private static string Answer(EditorMessage message, string result, string error = "") =>
        MakeAnswer(message.GetArg("requestID", ""), result, error);

    private string? CarryOut(EditorMessage message)
    {
        switch (message.Command)
        {
            case "Start":
                Start(message);
                return null;
            case "Preview":
                Preview(message);
                return null;
            case "Stop":
                LeadBack();
                return null;
            case "Pause":
                Clock.TimeScale = message.GetArg("paused", true) ? 0 : 1;
                return null;
            case "Auth":
                NetworkManager.Instance.OauthRequest();
                return null;
            case "LoadManifestBase64":
                manifestText = DecodeBase64(message.GetArg("manifest", ""));
                return null;
            case "SetURLPrefix":
                UrlPackResourceProvider.UrlPrefix = message.GetArg("prefix", "");
                ReadFrom(() => new UrlPackResourceProvider());
                return null;
            case "OnKey":
                HoldKeys(message);
                return null;
            case "ApplySceneState":
                ApplySceneState(message.GetArg("state", ""), message.GetArg("force", false));
                return null;
            case "GetSceneState":
                return Answer(message, SceneStateManager.GetState().ToJson());
            case "GetAppliedSceneState":
                return Answer(message, SceneStateManager.GetAppliedState().ToJson());
            case "Ping":
                return Answer(message, "Pong");
            case "ParseScript":
                return ParseScript(message);
            case "GetCanvasTypes":
                return GetCanvasTypes(message);
            case "GetAssetsList":
                return GetAssetsList(message);
            default:
                return null;
        }
    }

    private static void HoldKeys(EditorMessage message)
    {
        foreach ((string key, object? isHeld) in message.Args)
        {
            if (key == "shift")
                isShiftHeld = isHeld is true;
            else if (key == "ctrl")
                isCtrlHeld = isHeld is true;
            else
                Log.Info($"unknown key: {key}");
        }
    }

    private void ApplySceneState(string json, bool force)
    {
        CommandEngine? engine = runner?.Engine.Alive() ?? GameManager.Instance.Engine;
        var state = new SceneState();
        if (force)
            SceneStateManager.ApplyState(engine, state);

        state.FromJson(json);
        SceneStateManager.ApplyState(engine, state);
    }

    private static string ParseScript(EditorMessage message)
    {
        string script = DecodeBase64(message.GetArg("textBase64", ""));
        if (script.Length == 0)
        {
            string asset = message.GetArg("asset", "");
            bool isKnown = asset.Length > 0 && GameManager.Instance.Engine?.Manifest?.FindAsset(asset) is not null;
            string file = isKnown ? asset : message.GetArg("url", "");
            if (file.Length > 0)
            {
                if (ResourceProvider.LoadText(file) is not { } text)
                    return Answer(message, "", "unable to read file");

                script = text;
            }
        }

        return Parse(script) is { } commands
            ? Answer(message, $"[{string.Join(',', commands.Select(command => $$"""{"{{command.GetType().Name}}":{{JsonHelper.ToJson(command)}}}"""))}]")
            : Answer(message, "", "unable to parse script");
    }

    private string GetCanvasTypes(EditorMessage message)
    {
        if (currentCanvas is null)
            return Answer(message, "", "Canvas not loaded");

        bool namesOnly = message.GetArg("namesOnly", false);
        return Answer(message, JsonHelper.ToJson(currentCanvas.GetNodes(message.GetArg<string?>("type", null))
            .DistinctBy(node => node.id)
            .Select(node => new CanvasTypeEntry(
                node.id, node.name, node.type, namesOnly ? null : [.. node.GetVars().Select(variable => new CanvasTypeEntry.Variants(variable.Key, variable.Value))]))
            .ToList()));
    }

    private string GetAssetsList(EditorMessage message)
    {
        string script = ReadScript(message);
        if (script.Length == 0)
            return Answer(message, "", "Invalid args");

        if (Parse(script) is not { } commands)
            return Answer(message, "", "unable to parse script");

        string layout = message.GetArg("canvasURL", "");
        CanvasData? document = layout.Length > 0 ? LoadLayout(layout) : currentCanvas;
        return document is null
            ? Answer(message, "", "Canvas not found")
            : Answer(message, JsonHelper.ToJson(ScriptAssets.Find(commands, document).Append(layout).Append(message.GetArg("scriptURL", ""))
                .Where(name => name.Length > 0).Distinct().ToList()));
    }

    private static List<ScenarioCommand>? Parse(string script)
    {
        try
        {
            return ScriptParserV1.Parse(script);
        }
        catch (ScriptException mistake)
        {
            Log.Mistake(mistake.Message);
            return null;
        }
    }
}
