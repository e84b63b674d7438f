using Velmora.Core.Constants;
using Velmora.Data.User;
using Velmora.Engine.Tasks;
using Velmora.Scenario;
using Velmora.Server;

namespace Velmora.Episodes;

// What follows for the game when something about the player changes.
public sealed partial class GameManager
{
    private FrameTask? ticket;

    private void FollowPlayer(UserDataManager player)
    {
        player.OnCharacterNamed += RenameCharacter;
        player.OnTicketDue += FetchTicket;
        player.OnNews += news =>
        {
            // The mini-games show points themselves.
            if (news.OnRead is not null || GlobalSceneManager.FindInstance()?.CurrentScene != SceneNames.MiniGames)
                GlobalSceneManager.ShowMessageModal(news.Message, news.Title, news.OnRead);
        };
    }

    /// <summary>The free ticket waits for a server that is away.</summary>
    private void FetchTicket()
    {
        ticket?.Stop();
        ticket = StartTask(ServerRetry.UntilAccepted(ApiManager.Instance.RequestTicketRefill));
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
