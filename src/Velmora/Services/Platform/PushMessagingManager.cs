namespace Velmora.Services.Platform;

/// <summary>Messages that the game server sends to a device. A desktop has no such service, and so no address for them.</summary>
public sealed class PushMessagingManager : SingletonComponent<PushMessagingManager>
{
    /// <summary>Where messages reach this device; none while nobody knows.</summary>
    public string? PushToken { get; private set; }

    /// <summary>Asks for that address. There is nobody who could answer.</summary>
    public void GetTokenManually() => Log.Info("There is no service for messages on a desktop.");

    public void OnTokenReceived(string token)
    {
        PushToken = token;
        Log.Info("There is an address for messages.");
    }

    public void OnMessageReceived(string sender) => Log.Info($"Received a new message from: {sender}");

    protected override void OnWake() => ClaimInstance();

    protected override void OnStart() => GetTokenManually();
}
