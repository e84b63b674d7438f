using Velmora.Data.Master;
using Velmora.Data.User;

namespace Velmora.Server;

/// <summary>Sends the game's requests to its server. There is none to reach yet, so every request fails.</summary>
public class ApiManager : SingletonComponent<ApiManager>
{
    /// <summary>Tells the server that two players begin a choice or a dial lock.</summary>
    public virtual void RequestGroupEpisodeEventBegin(
        GroupScenarioIdentity? identity, UserSaveData? save, bool isAnotherAct, string eventType, Action? onSuccess, Action? onFailure) =>
        Fail(onFailure);

    /// <summary>Tells the server that the two players are through with it, and uploads their progress.</summary>
    public virtual void RequestGroupEpisodeEventEnd(
        GroupScenarioIdentity? identity, UserSaveData? save, bool isAnotherAct, Action? onSuccess, Action? onFailure) =>
        Fail(onFailure);

    /// <summary>Uploads those of the saves that have changed.</summary>
    public virtual void RequestSaveUserData(
        UserSaveData? save, UserPlovraSaveData? plovraSave, Action? onSuccess = null, Action? onFailure = null) =>
        Fail(onFailure);

    /// <summary>Buys something within a story. The answer updates what the player has.</summary>
    public virtual void RequestLocalPurchase(
        GroupScenarioIdentity? identity, LocalProductData product, int count, Action? onSuccess, Action? onFailure) =>
        Fail(onFailure);

    /// <summary>Asks for the free ticket whose time has come.</summary>
    public virtual void RequestTicketRefill(Action? onSuccess = null, Action? onFailed = null) => Fail(onFailed);

    private static void Fail(Action? onFailure)
    {
        Log.Warning("There is no game server to ask.");
        onFailure?.Invoke();
    }
}
