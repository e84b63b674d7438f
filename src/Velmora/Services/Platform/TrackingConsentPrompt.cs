namespace Velmora.Services.Platform;

/// <summary>Whether the player may be asked for leave to follow other apps. A desktop never asks: it is decided.</summary>
public static class TrackingConsentPrompt
{
    private const string ShownSetting = "SHOWED_ATT_AUTHORIZATION";

    public static bool HasShown => Settings.GetInt(ShownSetting) == 1;

    public static bool IsStatusDetermined => true;

    public static void SetShown()
    {
        Settings.SetInt(ShownSetting, 1);
        Settings.Save();
    }
}
