using Velmora.Core.Constants;
using Velmora.Data.User;
using Velmora.Scenario;
using Velmora.Server;

namespace Velmora.Episodes;

// What follows for the game when something about the player changes.
public sealed partial class GameManager
{
    private void FollowPlayer(UserDataManager player)
    {
        player.OnCharacterNamed += RenameCharacter;
        player.OnTicketDue += () => ApiManager.FindInstance()?.RequestTicketRefill();
        player.OnNews += news =>
        {
            // The mini-games show points themselves.
            if (news.OnRead is not null || GlobalSceneManager.FindInstance()?.CurrentScene != SceneNames.MiniGames)
                GlobalSceneManager.ShowMessageModal(news.Message, news.Title, news.OnRead);
        };
    }

    private void RenameCharacter(string name)
    {
        if (LoadedPlovraSaveData is { } save)
        {
            save.NickName = name;
            save.IsDirty = true;
            WriteData(save);
        }

        UpdateRemoteUserData();
        SceneStateManager.ReapplyState(Engine);
    }
}
