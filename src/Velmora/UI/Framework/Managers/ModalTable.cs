namespace Velmora.UI.Framework.Managers;

/// <summary>The open dialogs of a scene, the front one last. A dialog that covers the others brings the next one back when it goes.</summary>
internal sealed class ModalTable(Action onChanged)
{
    private readonly List<HXUIModal> modals = [];

    /// <summary>What a scene destroyed without closing it counts no more.</summary>
    public HXUIModal? Front => modals.FindLast(modal => !modal.IsDestroyed);

    /// <summary>How it looks behind the dialogs. A notice that has no wish leaves it to the dialog that it stands in front of.</summary>
    public HXUIBase.OverlayMode Overlay =>
        modals.FindLast(modal => modal is { IsInSight: true, OverlayType: not HXUIBase.OverlayMode.NONE })?.OverlayType
        ?? HXUIBase.OverlayMode.NONE;

    /// <inheritdoc cref="GlobalSceneManager.ModalInterface.IsBehindDialog"/>
    public bool IsOverScene =>
        modals.Exists(modal => modal is { IsDestroyed: false, IsClosing: false, OverlayType: not HXUIBase.OverlayMode.NONE });

    public IEnumerable<T> All<T>()
        where T : HXUIModal => modals.Where(modal => !modal.IsDestroyed).OfType<T>();

    public void Show(HXUIModal modal, UIParameters? parameters, Action<UIParameters>? onResult)
    {
        int awaited = modals.FindIndex(static open => open is { IsAwaited: true, IsDestroyed: false, IsClosing: false });
        if (modal.IsSign && awaited >= 0)
            PutBehind(awaited, modal);
        else
            PutInFront(modal);

        modal.LeaveTable = () => Remove(modal);
        HXUIManager.InitialiseUI(modal, parameters, onResult);
        onChanged();
    }

    /// <summary>Closes all dialogs at once. Those that are covered go without a word.</summary>
    public void CloseAll(SceneObject? layer)
    {
        if (!MayHide)
            return;

        foreach (HXUIModal modal in modals.ToArray())
        {
            if (modals.Contains(modal) && modal.IsInSight)
                modal.HideImmediately();
        }

        Clear(layer);
    }

    /// <summary>Closes what the player has opened by the way.</summary>
    public void GiveWay()
    {
        foreach (HXUIModal modal in modals.Where(modal => modal is { IsDestroyed: false, GivesWay: true }).ToArray())
            modal.Close();
    }

    public void Clear(SceneObject? layer)
    {
        layer?.DestroyChildren();
        modals.Clear();
        onChanged();
    }

    private static bool MayHide => GlobalSceneManager.OverrideBackHidingModals is not GlobalSceneManager.ModalHidingOverride.FALSE;

    private void PutInFront(HXUIModal modal)
    {
        if (modal.HideOtherModals && MayHide)
            CoverAll();

        modal.Order = (Front?.Order ?? 0) + 1;
        modals.Add(modal);
    }

    /// <summary>Nobody sees the newcomer until those in front of it have gone.</summary>
    private void PutBehind(int place, HXUIModal modal)
    {
        modal.Order = modals[place].Order;
        modals[place..].ForEach(static front => front.Order++);
        modals.Insert(place, modal);
        modal.IsCovered = true;
    }

    /// <summary>
    /// A dialog may close itself when it is covered, and so bring back the one behind it; that one is covered in its turn.
    /// One that is leaving already gives its answer now.
    /// </summary>
    private void CoverAll()
    {
        while (modals.FindLast(modal => modal.IsInSight) is { } modal)
        {
            if (modal.IsClosing)
                modal.HideImmediately();
            else
                modal.IsCovered = true;
        }
    }

    private void Remove(HXUIModal modal)
    {
        if (!modals.Remove(modal))
            return;

        if (Front is { } front)
        {
            front.IsCovered = false;
            front.Resume();
        }

        onChanged();
    }
}
