using Velmora.Engine.Templates;
using Velmora.Engine.UI;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms;
using Velmora.Multiplayer.Rooms.Service;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Game;

namespace Velmora.Debug.Rooms;

/// <summary>Lies over a page and tells how the play of two stands: the line, the steps that they take together, the room and its players.</summary>
public sealed class RoomDebugMatchingLogView : Component
{
    private const string Template = "Prefabs/Screens/RoomDebugMatchingLogView";

    public Label? LogText { get; set; }

    /// <summary>Shows it on this parent, which has one at most.</summary>
    public static void CreateOrShow(SceneObject parent) =>
        (FindView(parent) ?? Resources.Load<Template>(Template)!.Instantiate(parent)).IsActive = true;

    /// <summary>Shows it over the current scene, or takes it away.</summary>
    public static void Toggle()
    {
        if ((GameUIManager.FindInstance()?.AnnounceLayer ?? UIManager.FindInstance()?.AnnounceLayer) is not { } layer)
            return;

        if (IsVisible(layer))
            Hide(layer);
        else
            CreateOrShow(layer);
    }

    public static void Hide(SceneObject parent)
    {
        if (FindView(parent) is { } view)
            view.IsActive = false;
    }

    public static bool IsVisible(SceneObject parent) => FindView(parent) is { IsActive: true };

    protected override void OnFrame()
    {
        if (GroupScenarioManager.FindInstance()?.Client is { } client)
            LogText!.Text = string.Join('\n', Describe(client)).Replace("\t", "  ", StringComparison.Ordinal);
    }

    private static SceneObject? FindView(SceneObject parent) => parent.Children.FirstOrDefault(child => child.Name == nameof(RoomDebugMatchingLogView));

    private static IEnumerable<string> Describe(GroupScenarioClient client)
    {
        RoomClient line = client.RoomClient;
        yield return $"[Client]\n\tState: {line.State}\n\tSimTimeout: {line.IsSimulationEnabled}";
        if (line.CurrentRoom is { } service)
        {
            yield return $"[{service.Name}]";
            foreach (ServicePlayer player in service.Players.Values)
                yield return $"\t{player.ActorNumber}: {player.NickName}";
        }

        if (GameManager.Instance.GroupScenarioPlaybackController.Alive() is { } controller)
            yield return $"[Controller]\n\tStep: {controller.Pair.Own}";

        if (client.Room is not { } room)
            yield break;

        yield return $"[Room] ({room.Name})\n{room.RoomProperties.ToDebugString()}[Player List] ({room.Players.Count}/{room.MaxPlayers})";
        foreach (GroupPlayer player in room.Players.Values)
        {
            yield return $"\t{(player == room.LocalPlayer ? "*" : " ")}{player.ActorNumber}: {player.NickName}\n"
                + $"\t\t[Player Properties]\n{player.PlayerProperties.ToDebugString()}\t\t[Player Info]\n\t\t\tRoomState: {player.RoomState}";
        }
    }
}
