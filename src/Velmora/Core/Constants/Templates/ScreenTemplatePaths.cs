namespace Velmora.Core.Constants.Templates;

/// <summary>Templates of the full screens outside an episode.</summary>
public static class ScreenTemplatePaths
{
    public const string Folder = "Screens/";
    public const string Login = Folder + "LoginScreen";
    public const string MyPage = Folder + "MyPageScreen";
    public const string Shop = Folder + "ShopScreen";
    public const string Setting = Folder + "SettingScreen";
    public const string SettingsDebug = Folder + "SettingsDebugScreen";
}
