using Velmora.Core.Configuration;
using Velmora.Engine.UI;

namespace Velmora.UI.Framework.Widgets;

/// <summary>Makes all canvases below its object as large as the build's screens were drawn for.</summary>
public sealed class CanvasScalerAdjustItem : Component
{
    public static void Adjust(SceneObject root)
    {
        foreach (CanvasScaler scaler in root.GetComponentsBelow<CanvasScaler>(includeInactive: true))
            scaler.ReferenceSize = StandaloneConfigAsset.Current.DefaultResolution;
    }

    protected override void OnStart() => Adjust(SceneObject);
}
