namespace Velmora.Core.Constants.Templates;

/// <summary>Templates of the full screens outside an episode.</summary>
public static class ScreenTemplatePaths
{
    public const string Root = "Prefabs/";
    public const string Login = Root + "Screens/LoginScreen";
    public const string MyPage = Root + "Screens/MyPageScreen";
    public const string Shop = Root + "Screens/ShopScreen";
    public const string Setting = Root + "Screens/SettingScreen";
    public const string SettingsDebug = Root + "Screens/SettingsDebugScreen";
}
