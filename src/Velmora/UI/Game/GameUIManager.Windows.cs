using Velmora.Engine.Tweens;
using Velmora.Multiplayer;
using Velmora.UI.Endings;
using Velmora.UI.Framework;

namespace Velmora.UI.Game;

// Pages that fill the screen of an episode. Nothing leads back from them; each goes when it is done.
public partial class GameUIManager
{
    /// <summary>The front one last.</summary>
    private readonly List<HXUIWindow> windows = [];

    /// <summary>Shows a page from its template; none when there is no such template.</summary>
    public static HXUIWindow? ShowWindow(
        string path, UIParameters? parameters = null, Action<UIParameters>? onResult = null, bool hideOthers = true)
    {
        if (Instance.UILayer is not { } layer || HXUIManager.LoadUIBase(path, layer, initialize: false) is not HXUIWindow window)
            return null;

        return ShowWindow(window, parameters, onResult, hideOthers);
    }

    /// <summary>Shows a page that exists already.</summary>
    public static HXUIWindow ShowWindow(
        HXUIWindow window, UIParameters? parameters = null, Action<UIParameters>? onResult = null, bool hideOthers = true)
    {
        List<HXUIWindow> windows = Instance.windows;
        if (window is not EndingListPageWindow)
        {
            TakeBackEnding();
            Instance.LeaveEndingList();
        }

        windows.RemoveAll(other => other.IsDestroyed || other == window);
        if (hideOthers)
            windows.ForEach(other => other.IsCovered = true);

        window.IsCovered = false;

        window.Order = (windows.LastOrDefault()?.Order ?? 0) + 1;
        window.LeaveTable = () => Instance.Leave(window);
        windows.Add(window);
        HXUIManager.InitialiseUI(window, parameters, onResult);
        Instance.MakeRoom();
        return window;
    }

    /// <summary>Closes and removes all pages.</summary>
    public static void CloseAllWindow()
    {
        foreach (HXUIWindow window in Instance.windows.Where(window => !window.IsDestroyed).ToArray())
        {
            if (window.IsInSight)
                window.HideImmediately();

            window.SceneObject.Destroy();
        }

        Instance.windows.Clear();
        Instance.MakeRoom();
    }

    /// <summary>Something begins that does not wait for the player, who may have asked the partner for an ending.</summary>
    public static void TakeBackEnding()
    {
        if (GameManager.Instance.GroupScenarioPlaybackController.Alive() is { } controller && CommonWish.EndingOf(controller.Pair.OwnAsk.Wish) is not null)
            controller.CancelAsking();
    }

    /// <summary>Brings the page behind one that goes back to the front.</summary>
    private void Leave(HXUIWindow window)
    {
        if (!windows.Remove(window))
            return;

        if (windows.FindLast(other => !other.IsDestroyed) is { } front)
        {
            front.IsCovered = false;
            front.Resume();
        }

        MakeRoom();
    }

    /// <summary>The player looks at the endings, and the story has something else to show.</summary>
    private void LeaveEndingList()
    {
        if (!IsEndingListOpen)
            return;

        base.CallPlayerBack();
        (EndingListUI as EndingListPageWindow)?.CallBack();
    }

    /// <summary>The story's lines make room while there are pages, and all else that shines through for the list of endings.</summary>
    private void MakeRoom()
    {
        foreach (HXUIBase part in new object?[] { GameUI.Alive(), GameClearUI.Alive(), GameEventTimer.Alive() }.OfType<HXUIBase>())
            part.IsCovered = IsEndingListOpen;

        const string TweenName = "lines";
        if (GameText.Alive() is not Component { SceneObject: var box })
            return;

        Tween.Stop(box, TweenName);
        Tween.Alpha(box, windows.Exists(window => !window.IsDestroyed) ? 0 : 1, 0.15f, name: TweenName);
    }
}
