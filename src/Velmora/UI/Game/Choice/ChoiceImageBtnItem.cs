using System.Numerics;
using Velmora.Engine;
using Velmora.Engine.Drawing;
using Velmora.Engine.Objects;
using Velmora.Engine.Platform;
using Velmora.Engine.UI;

namespace Velmora.UI.Game.Choice;

/// <summary>An option with a picture, which the script names by its path among the game's resources.</summary>
public sealed class ChoiceImageBtnItem : ChoiceBtnItem
{
    /// <summary>Fills its parent, which cuts off what is too much of it.</summary>
    public Image? Picture { get; set; }

    public override void Init()
    {
        base.Init();
        LoadImage(Param.ChoiceCommand.AssetName);
    }

    /// <summary>A picture is to be seen even when it cannot be chosen.</summary>
    public override void ActivateChoice(bool isActive) => SetInteractable(isActive);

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

    private void LoadImage(string name)
    {
        try
        {
            Picture!.Sprite = Resources.Load<Sprite>(name) ?? throw new FileNotFoundException($"There is no picture '{name}'.");
        }
        catch (IOException exception)
        {
            // The option still has its text.
            Log.Error($"A choice wants a picture that cannot be shown. {exception.Message}");
        }
    }
}
