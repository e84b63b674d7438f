using Velmora.Debug.Rooms;
using Velmora.UI.Dialogs;
using Velmora.UI.Game;

namespace Velmora.Debug.Settings;

/// <summary>All tools in one list, which a key opens in a development build: those for the running chapter, and those for the account.</summary>
public sealed class DeveloperTools : GameSettingUI
{
    private const string Template = "Prefabs/Modals/DeveloperTools";

    /// <summary>Opens the list, or closes it.</summary>
    public static void Toggle()
    {
        if (Scenes.Find<DeveloperTools>() is { } open)
            open.Close();
        else
            GlobalSceneManager.ShowModal<DeveloperTools>(Template);
    }

    protected override void LoadItems()
    {
        if (GameManager.Instance.IsInGame)
        {
            base.LoadItems();
            AddSettingItem("JUMP TO LINE", GameUIManager.Instance.OpenInputJumpLine);
            AddSettingItem("END CHAPTER", () => Close(GameManager.Instance.EndChapter));
            AddLine();
        }

        DebugManager tools = DebugManager.Instance;
        AddSettingItem("ADD RUBIES", tools.AddRubies);
        AddSettingItem("ADD TICKETS", tools.AddTickets);
        AddSettingItem("ADD POINTS", tools.AddPoint);
        AddSettingItem("NEW BALANCE", tools.InitAsset);
        AddLine();
        AddSettingItem("OPEN ENDING", tools.OpenEnding);
        AddSettingItem("OPEN TRUE ENDING ONLY", tools.OpenOnlyTrueEndingAndPrepareToJumpTitle);
        AddLine();
        AddSettingItem("ROOM OF TWO", RoomDebugMatchingLogView.Toggle);
        AddSettingItem("DELETE CACHE", () => ModalMessage.Show(
            "All places, settings and downloads on this machine are deleted.",
            "Delete cache",
            () => tools.StartTask(tools.DeleteCache()),
            ModalMessage.JustClose));
        AddSettingItem("NEW PLAYER", tools.InitUser);
    }
}
