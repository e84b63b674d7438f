using System.Globalization;
using Velmora.Engine.UI;
using Velmora.Multiplayer.Rooms;
using Velmora.Multiplayer.Rooms.Service;

namespace Velmora.Debug.Rooms;

/// <summary>Five lines about a line to the rooms: where it leads, whose it is, what it does, in which room, and what went wrong.</summary>
public sealed class RoomDebugStatusView : Component
{
    private float simulatedSeconds;

    public Label? ConnectionInfoText { get; set; }

    public Label? LocalPlayerInfoText { get; set; }

    public Label? ClientStateText { get; set; }

    public Label? JoinedRoomInfoText { get; set; }

    public Label? LatestErrorText { get; set; }

    public void Show(RoomClient client)
    {
        simulatedSeconds = client.IsSimulationEnabled ? simulatedSeconds + Clock.DeltaTime : 0;
        ConnectionInfoText!.Text = $"{client.AppId}@{client.Region.ToUpperInvariant()}<v{client.AppVersion}>";
        LocalPlayerInfoText!.Text = $"{client.NickName} ({client.UserId})";
        JoinedRoomInfoText!.Text = Describe(client.CurrentRoom);
        ClientStateText!.Text = DescribeState(client);
        LatestErrorText!.Text = Describe(client.LatestErrorData);
    }

    private static string Describe(ServiceRoom? room) => room is null
        ? "(Not in the room)"
        : $"{room.Name} (R_TTL={(int)room.EmptyTime.TotalSeconds}s, P_TTL={(int)room.SlotTime.TotalSeconds}s)";

    private static string Describe(RoomErrorData error) => error.Error is RoomErrorKind.None
        ? "(no error)"
        : $"{error.Error}: {(error.Message.Length > 0 ? error.Message : "<no message>")} ({error.Code})";

    private string DescribeState(RoomClient client)
    {
        string retry = client.RetryCount > 0 ? $" (retry: {client.RetryCount}/{client.MaxRetry})" : "";
        string simulation = client.IsSimulationEnabled
            ? string.Create(CultureInfo.InvariantCulture, $" (simulate timeout: {simulatedSeconds:0.00}s)")
            : "";
        return $"{client.State}{retry}{simulation}";
    }
}
