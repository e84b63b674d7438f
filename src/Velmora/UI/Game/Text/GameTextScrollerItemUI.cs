using System.Numerics;
using Velmora.Core.Util.Display;
using Velmora.Engine.Drawing;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;
using Velmora.UI.Framework;

namespace Velmora.UI.Game.Text;

/// <summary>One line in the text column. Its template says whether it has a name plate.</summary>
public sealed class GameTextScrollerItemUI : HXUIGameComponent
{
    private const string SlideTween = "logAnimation";

    /// <summary>How far a line stands from the middle, towards the one who speaks.</summary>
    private const float SideOffset = 30;

    private readonly TextTyping typing;
    private bool isLeaving;

    public GameTextScrollerItemUI() => typing = new(this, () => Context);

    /// <summary>All that moves to the speaker's side.</summary>
    public LayoutTransform? Body { get; set; }

    /// <summary>The name plate, at one end of the body.</summary>
    public LayoutTransform? SpeakerBox { get; set; }

    public Image? SpeakerBg { get; set; }

    public Label? SpeakerName { get; set; }

    public Image? TextBg { get; set; }

    public Label? Context { get; set; }

    /// <summary>Lie over a line on paper, clear while it is the newest.</summary>
    public List<Image> Shades { get; set; } = [];

    /// <summary>The name plates that the story tells apart.</summary>
    public List<NameColorImage> NameColorImages { get; set; } = [];

    /// <summary>Lets texts appear letter by letter.</summary>
    public bool UseTypeAnimation
    {
        get => typing.IsWanted;
        set => typing.IsWanted = value;
    }

    public bool TypeWriting => typing.IsWriting;

    public float DialogBoxAlpha
    {
        get;
        set
        {
            field = Math.Clamp(value, 0, 1);
            foreach (Image image in new[] { TextBg, SpeakerBg }.OfType<Image>())
                image.SetAlpha(field);
        }
    } = 1;

    public string GetSpeakerName() => SpeakerName?.Text ?? "";

    /// <summary>Shows the name; without one there is no plate.</summary>
    public void SetSpeakerName(string name)
    {
        if (SpeakerBox is null || SpeakerName is null)
            return;

        SpeakerBox.SceneObject.IsActive = name.Length > 0;
        SpeakerName.Text = name;
    }

    public string GetContext() => Context?.Text ?? "";

    /// <summary>Blanks that the script has before a text are no part of it.</summary>
    public void SetContext(string text, bool useTypeAnimation, float interval) => typing.Show(text.TrimStart(' '), useTypeAnimation, interval);

    public void RestartAnimation() => typing.Restart();

    public void CompleteTypeAnimation() => typing.Complete();

    /// <summary>Gives the name plate its colour; an unknown one changes nothing.</summary>
    public void ChangeSpeakerBg(string colorName)
    {
        if (SpeakerBg is null || NameColorImages.Find(image => image.Name == colorName) is not { } chosen)
            return;

        SpeakerBg.Sprite = chosen.Sprite ?? SpeakerBg.Sprite;
        SpeakerBg.Color = chosen.Color.WithAlpha(SpeakerBg.Color.A);
    }

    /// <summary>Moves the line towards the one who speaks, and the plate to that end of it.</summary>
    public void ChangePotision(TextDialogPosition side)
    {
        float direction = side switch
        {
            TextDialogPosition.Left => -1,
            TextDialogPosition.Right => 1,
            _ => 0,
        };

        if (Body is not null)
            Body.AnchoredPosition = Body.AnchoredPosition with { X = direction * SideOffset };

        if (SpeakerBox is null)
            return;

        // The template places the plate at the left end.
        bool isRight = side is TextDialogPosition.Right;
        float inset = Math.Abs(SpeakerBox.AnchoredPosition.X);
        SpeakerBox.AnchorMin = SpeakerBox.AnchorMin with { X = isRight ? 1 : 0 };
        SpeakerBox.AnchorMax = SpeakerBox.AnchorMax with { X = isRight ? 1 : 0 };
        SpeakerBox.Pivot = SpeakerBox.Pivot with { X = isRight ? 1 : 0 };
        SpeakerBox.AnchoredPosition = SpeakerBox.AnchoredPosition with { X = isRight ? -inset : inset };
    }

    /// <summary>Takes the line back behind newer ones. What lies on paper steps into the shade; the rest turns fainter.</summary>
    public void SetGroupAlpha(float alpha)
    {
        alpha = Math.Clamp(alpha, 0, 1);
        Shades.ForEach(shade => shade.SetAlpha(1 - alpha));
        if (Shades.Count == 0)
            SceneObject.GetOrAddComponent<CanvasGroup>().Alpha = alpha;
    }

    /// <summary>Lets the line pop up.</summary>
    public void StartNewAnimation(float seconds) => Tween.ScaleFrom(SceneObject, new Vector3(0.6f, 0.6f, 1), seconds, ease: Ease.OutBack);

    /// <summary>Slides the line to another height. A line that slides already takes the new aim.</summary>
    public void StartLogAnimation(float height, float seconds)
    {
        Tween.Stop(SceneObject, SlideTween);
        Tween.Value(SceneObject, Layout.AnchoredPosition.Y, height, seconds, MoveTo, name: SlideTween);
    }

    /// <summary>Puts the line at a height at once.</summary>
    public void Place(float height)
    {
        Tween.Stop(SceneObject, SlideTween);
        MoveTo(height);
    }

    /// <summary>Lets the line shrink away for good.</summary>
    public void StartRemoveAnimation(float seconds)
    {
        if (isLeaving)
            return;

        isLeaving = true;
        Tween.Scale(SceneObject, new Vector3(0, 0, 1), seconds, () => SceneObject.Destroy());
    }

    private void MoveTo(float height) => Layout.AnchoredPosition = Layout.AnchoredPosition with { Y = height };

    /// <summary>A name plate of the story, by the name of its colour.</summary>
    public sealed record NameColorImage
    {
        public string Name { get; set; } = "";

        public Sprite? Sprite { get; set; }

        public Color Color { get; set; } = Color.White;
    }
}
