using Velmora.Engine.UI.Controls;

namespace Velmora.UI.Framework.Widgets.Lists;

/// <summary>Keeps a slider and a scroll bar in step.</summary>
public sealed class SliderValToScroll : Component
{
    public Slider? Slider { get; set; }

    public ScrollBar? TargetScrollBar { get; set; }

    protected override void OnStart()
    {
        if (Slider is not { } slider || TargetScrollBar is not { } bar)
            return;

        slider.Changed.Add(value => bar.Value = value);
        bar.Changed.Add(value => slider.Value = value);
    }
}
