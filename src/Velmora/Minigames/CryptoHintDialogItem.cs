using System.Numerics;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Layout;
using Velmora.UI.Framework;
using Velmora.UI.Game;

namespace Velmora.Minigames;

/// <summary>Shows one hint: a text, a picture or both.</summary>
public sealed class CryptoHintDialogItem : HXUIModal
{
    private const string PARAM_HINT = "hint";

    /// <summary>What the card has room for.</summary>
    private static readonly Vector2 LargestPicture = new(592, 560);

    public Label? TextTitle { get; set; }

    public Label? TextHint { get; set; }

    public Image? ImageHint { get; set; }

    /// <summary>Holds the picture among the other contents.</summary>
    public LayoutElement? Room { get; set; }

    public static void Show(CryptographHintData hint) =>
        GlobalSceneManager.ShowModal<CryptoHintDialogItem>("Modals/CryptoHintDialog", new() { [PARAM_HINT] = hint });

    public override void Init()
    {
        var hint = GetParameter<CryptographHintData>(PARAM_HINT)!;
        TextTitle!.Text = hint.Title;
        TextHint!.Text = GameManager.ReplaceTextTags(hint.HintText);
        TextHint.SceneObject.IsActive = hint.HintText.Length > 0;
        ImageHint!.Sprite = StoryPicture.Load(hint.HintImagePath);
        Room!.SceneObject.IsActive = ImageHint.Sprite is not null;
        if (ImageHint.Sprite is null)
            return;

        StoryPicture.Fit(ImageHint, Vector2.Min(LargestPicture, ImageHint.NativeSize));
        Room.Height = ImageHint.Layout.Size.Y;
    }
}
