using System.Reflection;
using Velmora.Core.Configuration;
using Velmora.Core.Constants.Server;

namespace Velmora.Core.Util;

/// <summary>What the game knows about itself, the machine and its login.</summary>
public static class AppUtility
{
    private const string UserName = "uuid";
    private const string Password = "guid";
    private const string Referrer = "referrer";

    static AppUtility() => GameLoop.Resetting += () => (ChosenPackage, IsSolo) = ("", true);

    /// <summary>The package of the story that the player chose; none at first.</summary>
    public static string ChosenPackage { get; set; } = "";

    /// <summary>Whether that story is played alone.</summary>
    public static bool IsSolo { get; set; } = true;

    /// <summary>The package of the story that was chosen; the app's own one before that.</summary>
    public static string GetPackageName() => ChosenPackage.Length > 0 ? ChosenPackage : MVPConfigAsset.Current.PackageName;

    /// <summary>Three numbers that differ as soon as two games do, and are higher for the later one.</summary>
    public static string GetAppVersion() =>
        Assembly.GetExecutingAssembly().GetCustomAttribute<AssemblyInformationalVersionAttribute>()!.InformationalVersion.Split('+')[0];

    /// <summary>The server knows one kind of app.</summary>
    public static string GetAppTypeId() => "1";

    public static string GetOsType() => "2";

    public static string GetOsVersion() => Environment.OSVersion.Version.ToString(2);

    /// <summary>The same for everybody: what the player called this machine is nobody's business.</summary>
    public static string GetDeviceName() => "desktop";

    /// <summary>The code for an unknown country.</summary>
    public static string GetCountryCode() => "ZZ";

    /// <summary>The store that the build is for: the fourth part of the app's identifier, or the usual one.</summary>
    public static string GetStoreName()
    {
        Log.Info($"AppIdentifier:{StandaloneConfigAsset.MAIN_STORY_IDENTIFIER}");
        return StandaloneConfigAsset.MAIN_STORY_IDENTIFIER.Split('.').ElementAtOrDefault(3) ?? "googleplay";
    }

    /// <summary>Opens the page of the chosen story in the store.</summary>
    public static void OpenStorePage()
    {
        if (AppUrlConstants.HasStore)
            Browser.Open(AppUrlConstants.AndroidStorePage + Uri.EscapeDataString(GetPackageName()));
    }

    /// <summary>Free megabytes where downloads are kept.</summary>
    public static int GetAvailableStorageMb() => (int)Math.Min(int.MaxValue, FreeSpace.Of(AppPaths.Cache) >> 20);

    /// <summary>False until the game has signed in for the first time.</summary>
    public static bool HasUuid() => FindUserName().Length > 0;

    /// <summary>The name of the login, made at the first start and kept for good: among the settings, and beside the password.</summary>
    public static string GetUuid()
    {
        string name = FindUserName() is { Length: > 0 } known ? known : NewIdentifier();
        if (Settings.GetString(UserName) != name)
        {
            Settings.SetString(UserName, name);
            Settings.Save();
        }

        if (SecretStore.Get(UserName) != name)
            SecretStore.Set(UserName, name);

        return name;
    }

    /// <summary>
    /// The password of the login. Where it is lost, the account is too: then <see cref="GetUuid"/> makes another name.
    /// </summary>
    public static string GetGuid()
    {
        if (SecretStore.Get(Password) is { Length: > 0 } password)
            return password;

        // Older games kept it among the settings.
        password = Settings.GetString(Password);
        if (password.Length == 0)
        {
            password = NewIdentifier();
            Settings.Delete(UserName);
            SecretStore.Delete(UserName);
        }

        if (SecretStore.Set(Password, password))
            Settings.Delete(Password);

        Settings.Save();
        return password;
    }

    /// <summary>Where the player has heard of the game; empty when nobody knows.</summary>
    public static string GetReferrer() => Settings.GetString(Referrer);

    public static void SetReferrer(string referrer)
    {
        Settings.SetString(Referrer, referrer);
        Settings.Save();
    }

    /// <summary>Beside the password it is safe from damage.</summary>
    private static string FindUserName() => SecretStore.Get(UserName) ?? Settings.GetString(UserName);

    private static string NewIdentifier() => Guid.NewGuid().ToString("N");
}
