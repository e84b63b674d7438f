using Velmora.Shop;

namespace Velmora.UI.Game.Choice;

/// <summary>An option that has to be bought.</summary>
public sealed class ChoicePremiumBtnItem : ChoiceBtnItem
{
    public FrameAssetNumber? FrameAssetNumber { get; set; }

    public override void Init()
    {
        base.Init();
        if (ChoicePayment.FindOffer(Option) is { } product)
            FrameAssetNumber!.Show(product);
    }
}
