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

    public Label? TextTitle { get; set; }

    public Label? TextHint { get; set; }

    public Image? ImageHint { get; set; }

    public static void Show(CryptographHintData hint) =>
        GlobalSceneManager.ShowModal<CryptoHintDialogItem>("Modals/CryptoHintDialog", new() { [PARAM_HINT] = hint });

    public override void Init()
    {
        var hint = GetParameter<CryptographHintData>(PARAM_HINT)!;
        TextTitle!.Text = hint.Title;
        TextHint!.Text = GameManager.ReplaceTextTags(hint.HintText);
        TextHint.SceneObject.IsActive = hint.HintText.Length > 0;
        ImageHint!.Sprite = StoryPicture.Load(hint.HintImagePath);
        ImageHint.SceneObject.IsActive = ImageHint.Sprite is not null;
    }

    /// <summary>A picture is as wide as the card at most, and keeps its shape.</summary>
    public override void ExecuteAfterOneFrame()
    {
        if (ImageHint!.Sprite is null)
            return;

        Vector2 size = ImageHint.NativeSize;
        float scale = Math.Min(1, ImageHint.Layout.Size.X / size.X);
        ImageHint.SceneObject.GetComponent<LayoutElement>()!.Height = size.Y * scale;
    }
}
