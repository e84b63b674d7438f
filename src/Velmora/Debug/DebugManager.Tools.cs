using System.Collections;
using System.Globalization;
using Velmora.Core.Util.Files;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Server;
using Velmora.Server.Answers;
using Velmora.UI.Dialogs;

namespace Velmora.Debug;

// Tools that change the player's account on the server, or wipe what lies here. Only a server for developers obeys them.
public sealed partial class DebugManager
{
    private const int Rubies = 5;
    private const int Tickets = 7;
    private const int Points = 9;

    private static int StoryId => MasterDataManager.GetPlovraMasterData(AppUtility.GetPackageName())?.PlovraId ?? 0;

    public void AddRubies() => AskForNumber("付与するRuby数", count => ApiManager.Instance.RequestDebugAssetGrant(Rubies, count));

    public void AddTickets() => AskForNumber("付与するTicket数", count => ApiManager.Instance.RequestDebugAssetGrant(Tickets, count));

    public void AddPoint() => AskForNumber("付与するPoint数", count => ApiManager.Instance.RequestDebugAssetGrant(Points, count));

    public void OpenEnding() => AskForNumber(
        "Input Ending ID\nex) 1",
        ending => ApiManager.Instance.RequestDebugEndingOpen(StoryId, [ending], GameManager.Instance.GroupScenarioIdentity),
        title: "Open Ending",
        placeholder: "input ending ID",
        defaultValue: "1");

    /// <summary>Closes all endings but the true ones, and leaves the story as one that was read to its end.</summary>
    public void OpenOnlyTrueEndingAndPrepareToJumpTitle() => StartTask(OpenTrueEndings());

    /// <summary>Gives the player what a new one has.</summary>
    public void InitAsset() => StartTask(PageRequest.Wait(ApiManager.Instance.RequestDebugAssetInit()));

    /// <summary>Makes a new player of this one, here and on the server. Nothing of that can be taken back, so it asks.</summary>
    public void InitUser() => ModalMessage.Show(
        "All places, endings and purchases of this player are deleted, here and on the server.",
        "New player",
        () => StartTask(Reset()),
        ModalMessage.JustClose);

    /// <summary>Deletes what the game keeps on this machine: settings, saves and downloads.</summary>
    public IEnumerator DeleteCache()
    {
        yield return LeaveStory();
        UserDataManager.Instance.Forget();
        GameManager.DeleteAllSaveData();
        FileUtility.DeleteDirectory(FileIOManager.TemporaryCachePath);
        yield return GlobalSceneManager.Busily(Engine.Tasks.Wait.Seconds(0.5f));
    }

    /// <summary>What is still played would soon keep its place again, and a partner would wait for it.</summary>
    private static IEnumerator LeaveStory()
    {
        GameManager game = GameManager.Instance;
        if (game.IsWithPartner)
            game.LeaveRoom();
        else if (game.IsInGame)
            game.BackToHome();

        while (game.IsWithPartner || game.IsInGame || !GlobalSceneManager.CanShowMessages)
            yield return null;
    }

    private static IEnumerator OpenTrueEndings()
    {
        GroupScenarioIdentity? identity = GameManager.Instance.GroupScenarioIdentity;
        ServerAnswer<EndingListResponse?> list = ApiManager.Instance.RequestGetEndingList(identity?.PlayerId ?? 0, GameManager.Instance.LoadedScenarioSaveData);
        yield return PageRequest.Wait(list);
        if (!list.IsAccepted)
            yield break;

        int[] endings = [.. (list.Value?.Endings ?? []).Where(ending => ending.EndingType == EndingListResponse.TrueEnding).Select(ending => ending.EndingId)];
        if (endings.Length == 0)
        {
            GlobalSceneManager.ShowMessageModal("True ending do not exist. Check ending data.", "Error", null);
            yield break;
        }

        ServerAnswer opened = ApiManager.Instance.RequestDebugTrueEndingOnlyOpenAndPrepareJumpTitle(StoryId, endings, identity);
        yield return PageRequest.Wait(opened);
        if (!opened.IsAccepted)
            yield break;

        if (GameManager.Instance.IsSolo)
            GameManager.Instance.BackToHome();
        else
            GlobalSceneManager.ShowMessageModal(
                "Jump to matting scene. When you match same partner again, you can jump to title scene.", "Open Only True End", GameManager.Instance.LeaveRoom);
    }

    private static void AskForNumber(
        string message, Func<int, ServerAnswer> request, string title = "", string placeholder = "", string defaultValue = "") => ModalInput.Show(new UIParameters
        {
            [ModalInput.PARAM_TITLE_TEXT] = title,
            [ModalInput.PARAM_MESSAGE_TEXT] = message,
            [ModalInput.PARAM_PLACEHOLDER] = placeholder,
            [ModalInput.PARAM_DEFAULT_VALUE] = defaultValue,
            [ModalInput.PARAM_VALIDATE] = (Func<string, bool>)(text => TryReadNumber(text, out int number) && number > 0),
            [ModalInput.PARAM_CALLBACK_OK] = (Action<string>)(text =>
            {
                if (TryReadNumber(text, out int number))
                    Instance.StartTask(PageRequest.Wait(request(number)));
            }),
        });

    private static bool TryReadNumber(string text, out int number) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out number);

    private IEnumerator Reset()
    {
        yield return DeleteCache();
        ServerAnswer answer = ApiManager.Instance.RequestDebugInit();
        yield return PageRequest.Wait(answer);
        if (!answer.IsAccepted)
            yield break;

        UserDataManager.Instance.UserStatus = new();
        GlobalSceneManager.ReloadLoginScene();
    }
}
