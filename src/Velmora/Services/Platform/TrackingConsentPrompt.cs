namespace Velmora.Services.Platform;

/// <summary>The platform's question whether the game may tell where its player came from. A desktop asks nothing, so the answer is there at once.</summary>
public static class TrackingConsentPrompt
{
    private const string ShownSetting = "SHOWED_ATT_AUTHORIZATION";
    private const int NotAsked = -1;

    public static bool HasShown => Settings.GetInt(ShownSetting) == 1;

    /// <summary>Whether there is nothing left to ask.</summary>
    public static bool IsStatusDetermined => true;

    /// <summary>Notes for later runs that the player was asked: 1 for yes.</summary>
    public static void SetShown(int value)
    {
        Settings.SetInt(ShownSetting, value);
        Settings.Save();
    }

    public static void RequestAuthorization(Action<int>? onAnswer) => onAnswer?.Invoke(NotAsked);
}
