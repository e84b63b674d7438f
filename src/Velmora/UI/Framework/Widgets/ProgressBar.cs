using System.Globalization;
using System.Numerics;
using Velmora.Engine.UI;

namespace Velmora.UI.Framework.Widgets;

/// <summary>Shows a part of a whole as a bar and in percent.</summary>
public sealed class ProgressBar : Component
{
    /// <summary>Is as wide as the whole when it is not scaled; its pivot is where it begins.</summary>
    public Image? FillBar { get; set; }

    public Label? Label { get; set; }

    /// <summary>1 is all of it.</summary>
    public float Value { get; set; }

    protected override void OnFrame()
    {
        FillBar?.Transform.LocalScale = new Vector3(Value, 1, 1);
        Label.SetText((Value * 100).ToString("G7", CultureInfo.CurrentCulture) + "%");
    }
}
