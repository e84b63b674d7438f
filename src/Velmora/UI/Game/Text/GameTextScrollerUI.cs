using System.Numerics;
using Velmora.Core.Constants.Templates;
using Velmora.Data.User;
using Velmora.Engine.UI.Controls;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Modules;
using Velmora.Stage;
using Velmora.UI.Framework;

namespace Velmora.UI.Game.Text;

/// <summary>
/// The text column: the newest line stands on top, older ones below it, and the player can scroll back to them. A drag is no
/// tap, and a tap on the column is one on the story.
/// </summary>
public sealed class GameTextScrollerUI : HXUIGameComponent, GameTextDisplay
{
    private const int MAX_ITEM_COUNT = 10;
    private const float NewAlpha = 1;
    private const float OldAlpha = 0.7f;

    /// <summary>The newest first.</summary>
    private readonly List<GameTextScrollerItemUI> items = [];

    public ScrollView? ScrollRect { get; set; }

    public float DialogBoxAlpha
    {
        get => items.Count > 0 ? items.Average(item => item.DialogBoxAlpha) : 1;
        set => items.ForEach(item => item.DialogBoxAlpha = value);
    }

    /// <summary>How far the player has scrolled from the newest line, as a part of the whole column.</summary>
    [Transient]
    public float ScrollRate
    {
        get => Math.Clamp(Content.AnchoredPosition.Y / Math.Max(Content.Size.Y, 1), 0, 1);
        set => Content.AnchoredPosition = Content.AnchoredPosition with { Y = Math.Clamp(value, 0, 1) * Content.Size.Y };
    }

    public bool TypeWriting => Newest?.TypeWriting == true;

    private GameTextScrollerItemUI? Newest => items.FirstOrDefault();

    private LayoutTransform Content => ScrollRect?.Content
        ?? throw new InvalidOperationException($"{this} needs a scroll view with a content.");

    private static TapEvent? Taps => GameUIManager.FindInstance()?.TapEvent.Alive();

    public override void Init()
    {
        Taps?.IgnoreTouchObject.Add(ScrollRect!.SceneObject);
        ResizeContent();
    }

    public void AddDialog(string speakerName, string nameColor, string characterId, string position)
    {
        GameTextScrollerItemUI? item = CreateItem(speakerName.Length == 0);
        if (item is null)
            return;

        item.ChangeSpeakerBg(nameColor);
        item.ChangePotision(ParsePosition(position));
        items.Insert(0, item);

        GameTextScrollerItemUI? dropped = items.Count > MAX_ITEM_COUNT ? items[^1] : null;
        if (dropped is not null)
            items.Remove(dropped);

        ChangeItemGroupAlpha();
        ResizeContent();
        if (SceneObject.IsActiveInTree)
        {
            MoveItems(dropped);
            return;
        }

        dropped?.SceneObject.Destroy();
        LayoutItemsImmediately();
    }

    public void ClearDialog()
    {
        items.ForEach(item => item.SceneObject.Destroy());
        items.Clear();
        ResizeContent();
    }

    /// <summary>Fills the column with the last texts; they stand there at once.</summary>
    public void RestoreLogHistory(IReadOnlyCollection<TextCommand>? lines)
    {
        foreach (TextCommand line in lines?.TakeLast(MAX_ITEM_COUNT) ?? [])
        {
            string speaker = UIModule.GetSpeakerName(line.Speaker);
            AddDialog(speaker, UserDataManager.Instance.GetNamePlateColor(line.CharacterId, line.Speaker), line.CharacterId, line.Position);
            SetSpeakerName(speaker);
            SetContext(GameManager.ReplaceTextTags(line.Text), useTypeAnimation: false, letterInterval: 0);
        }

        LayoutItemsImmediately();
    }

    /// <summary>Shows a line in another place too: the one that says this, or else the newest. False when there is none to be seen.</summary>
    public bool RepeatLine(SceneObject place, string? text)
    {
        if (!SceneObject.IsActive || (items.Find(item => item.GetContext() == text) ?? Newest) is not { } line)
            return false;

        GameTextScrollerItemUI copy = line.CloneObject(place);
        copy.SetGroupAlpha(NewAlpha);
        copy.Place(0);
        return true;
    }

    public string GetSpeakerName() => Newest?.GetSpeakerName() ?? "";

    public void SetSpeakerName(string speakerName) => Newest?.SetSpeakerName(speakerName);

    public string GetContext() => Newest?.GetContext() ?? "";

    public void SetContext(string text, bool useTypeAnimation, float letterInterval) =>
        Newest?.SetContext(text, useTypeAnimation, letterInterval);

    public void ChangePosition(string position) => Newest?.ChangePotision(ParsePosition(position));

    public void RestartAnimation() => Newest?.RestartAnimation();

    public void CompleteTypeAnimation() => Newest?.CompleteTypeAnimation();

    protected override void OnDestroyed() => Taps?.IgnoreTouchObject.Remove(ScrollRect!.SceneObject);

    /// <summary>A line stands on the side of whoever says it.</summary>
    private static TextDialogPosition ParsePosition(string position)
    {
        if (position.Equals("left", StringComparison.OrdinalIgnoreCase))
            return CanvasManager.SwapsSides ? TextDialogPosition.Right : TextDialogPosition.Left;

        if (position.Equals("right", StringComparison.OrdinalIgnoreCase))
            return CanvasManager.SwapsSides ? TextDialogPosition.Left : TextDialogPosition.Right;

        return TextDialogPosition.Center;
    }

    private GameTextScrollerItemUI? CreateItem(bool isNarration)
    {
        string path = isNarration
            ? EngineV1TemplateTable.GameTextScrollerNarrationItemUI
            : EngineV1TemplateTable.GameTextScrollerTalkItemUI;
        return HXUIManager.LoadUIBase<GameTextScrollerItemUI>(path, Content.SceneObject);
    }

    private void ChangeItemGroupAlpha()
    {
        foreach (GameTextScrollerItemUI item in items)
            item.SetGroupAlpha(item == Newest ? NewAlpha : OldAlpha);
    }

    private void ResizeContent()
    {
        float height = Math.Max(items.Sum(item => item.Layout.Size.Y), ScrollRect!.Viewport!.Size.Y);
        Content.Size = Content.Size with { Y = height };
    }

    /// <summary>Makes room for the newest line and shows it, wherever the player had scrolled to.</summary>
    private void MoveItems(GameTextScrollerItemUI? dropped)
    {
        dropped?.StartRemoveAnimation(0.1f);
        Newest!.Place(0);
        Newest.StartNewAnimation(0.25f);
        for (int i = 1; i < items.Count; i++)
            items[i].StartLogAnimation(HeightOf(i), 0.1f);

        if (!ScrollRect!.IsDragging)
            ReturnToNewest();
    }

    private void LayoutItemsImmediately()
    {
        for (int i = 0; i < items.Count; i++)
            items[i].Place(HeightOf(i));
    }

    /// <summary>All lines are equally high.</summary>
    private float HeightOf(int index) => -items[index].Layout.Size.Y * index;

    private void ReturnToNewest()
    {
        ScrollRect!.StopMovement();
        ScrollRect.Send(new Vector2(0, -Content.AnchoredPosition.Y));
    }

    private void OnDrag()
    {
        if (Taps is { } taps)
            taps.TouchCancel = true;
    }
}
