using Velmora.Engine.Drawing;
using Velmora.Engine.Templates;
using Velmora.Engine.Tests;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Shop;

namespace Velmora.Tests.Shop;

public sealed class ButtonPriceTests : EngineTest
{
    [Theory]
    [InlineData("Windows/GameOverPage")]
    [InlineData("Game/EngineV1/GameClearUI")]
    [InlineData("Modals/ModalChapterStart")]
    [InlineData("Items/ChoiceSelect/Button/ChoicePremiumBtnItem")]
    public void A_price_of_three_digits_stands_on_one_line_beside_the_text(string template)
    {
        var root = new SceneObject("canvas", isLayout: true);
        root.AddComponent<Canvas>();
        foreach (FrameAssetNumber built in Resources.Load<Template>(template)!.Prototype.GetComponentsBelow<FrameAssetNumber>(includeInactive: true))
        {
            SceneObject button = built.SceneObject.GetComponentInParents<Button>()!.SceneObject.Clone(root);
            button.IsActive = true;
            FrameAssetNumber price = button.GetComponentBelow<FrameAssetNumber>()!;
            Label text = button.GetComponentBelow<Label>()!;
            text.Text = "Skip all that went wrong on the way";
            price.SetRubyFlag(isRuby: true);
            price.SetAssetNum(888);
            Steps(30);

            Assert.Equal(1, price.TextAssetNum!.Letters.Lines.Length);
            float end = text.Layout.ScreenRect.Min.X + text.Letters.Lines.ToArray().Max(line => line.X + line.Width);
            Rect tag = price.Layout.ScreenRect;
            Assert.InRange(end, 0, tag.Min.X);
            Assert.True(price.TextAssetNum.Layout.ScreenRect.Max.X < tag.Max.X && tag.Max.X < button.GetComponent<Button>()!.Layout.ScreenRect.Max.X);
        }
    }
}
