using Velmora.Engine.Drawing;
using Velmora.Engine.UI;

namespace Velmora.UI.Avatar.Pages;

/// <summary>Shows how far the player is on the way to a character: what is done, and what is being chosen, is lit.</summary>
public sealed class AvatarCharacterHeaderItem : Component
{
    public enum Step
    {
        ChooseChara = 0,
        ChooseLook = 1,
        InputName = 2,

        /// <summary>Nothing is left to choose.</summary>
        MAX = 3,
    }

    public Step CurrentStep { get; set; }

    /// <summary>One for each step, and between them the ways from one to the next.</summary>
    public List<Image> Icons { get; set; } = [];

    public List<Image> Bars { get; set; } = [];

    public Color LitColor { get; set; }

    public Color DarkColor { get; set; }

    protected override void OnStart()
    {
        for (int step = 0; step < Icons.Count; step++)
            Icons[step].Color = step <= (int)CurrentStep ? LitColor : DarkColor;

        for (int way = 0; way < Bars.Count; way++)
            Bars[way].Color = way < (int)CurrentStep ? LitColor : DarkColor;
    }
}
