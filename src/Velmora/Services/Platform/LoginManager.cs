namespace Velmora.Services.Platform;

/// <summary>
/// The platform's own account of the player. A desktop has none: a random number, kept in the settings, takes its place.
/// </summary>
public static class LoginManager
{
    private const string AccountSetting = "platform_account";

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
