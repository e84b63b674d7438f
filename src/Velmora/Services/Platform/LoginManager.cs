namespace Velmora.Services.Platform;

/// <summary>
/// The platform's own account of the player. A desktop has none: a random number, kept in the settings, takes its place.
/// </summary>
public static class LoginManager
{
    private const string AccountSetting = "platform_account";

    /// <summary>Who keeps the account.</summary>
    public enum PlatformLoginType
    {
        NONE = 0,
        GGPS = 1,
        IOSGC = 2,
    }

    /// <summary>Signs the player in to the platform. On a desktop nobody can refuse, so the first call is made at once.</summary>
    public static void PlatformLogin(PlatformLoginType type, Action? onSuccess, Action? onFailed)
    {
        if (Enum.IsDefined(type))
            onSuccess?.Invoke();
    }

    public static string GetPlatformAccountId()
    {
        if (!Settings.Has(AccountSetting))
        {
            Settings.SetString(AccountSetting, Guid.NewGuid().ToString("N"));
            Settings.Save();
        }

        return Settings.GetString(AccountSetting);
    }
}
