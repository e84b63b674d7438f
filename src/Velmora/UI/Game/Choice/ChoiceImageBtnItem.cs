using System.Numerics;
using Velmora.Engine.UI;

namespace Velmora.UI.Game.Choice;

/// <summary>An option with a picture: one of the game's own, or one of the story's.</summary>
public sealed class ChoiceImageBtnItem : ChoiceBtnItem
{
    /// <summary>Fills its parent, which cuts off what is too much of it.</summary>
    public Image? Picture { get; set; }

    /// <summary>The strip below the picture that the text stands on.</summary>
    public Image? Ground { get; set; }

    protected override Graphic Face => Ground!;

    public override void Init()
    {
        base.Init();
        Picture!.Sprite = StoryPicture.Load(Param.ChoiceCommand.AssetName);
    }

    /// <summary>A picture is to be seen even when it cannot be chosen, but it is paler then.</summary>
    public override void ActivateChoice(bool isActive)
    {
        SetInteractable(isActive);
        ChoiceOff!.IsActive = !isActive;
    }

    /// <summary>The page has given the button its size.</summary>
    public override void ExecuteAfterOneFrame()
    {
        base.ExecuteAfterOneFrame();
        if (Picture!.Sprite is null)
        {
            Picture.SceneObject.IsActive = false;
            return;
        }

        Vector2 scale = ((LayoutTransform)Picture.Layout.Parent!).Size / Picture.NativeSize;
        Picture.Layout.Size = Picture.NativeSize * Math.Max(scale.X, scale.Y);
    }
}
