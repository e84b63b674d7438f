namespace Velmora.Core.Constants;

/// <summary>The scenes that the game changes between.</summary>
public static class SceneNames
{
    /// <summary>Holds the managers that live as long as the game.</summary>
    public const string Global = "GlobalScene";

    public const string Game = "GameScene";
    public const string Login = "LoginScene";
    public const string Main = "MainScene";
    public const string TabletMain = "TabletMainScene";
    public const string IPhoneX = "IPhoneXScene";
    public const string MiniGames = "MiniGamesScene";
    public const string Individual = "IndividualScene";
    public const string First = "FirstScene";
    public const string Matching = "MatchingScene";
    public const string Avatar = "AvatarScene";
    public const string Title = "TitleScene";

    /// <summary>Stands beside the others, for the editors of authors.</summary>
    public const string PreviewLink = "PreviewLink";
}
