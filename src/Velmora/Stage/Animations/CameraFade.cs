using Velmora.Stage.Layout;
using Velmora.Stage.Nodes;

namespace Velmora.Stage.Animations;

/// <summary>Fades a node between two sizes that the stage's camera gives to things.</summary>
internal sealed class CameraFade(NodeInstance node, CanvasData.CameraAlpha fade) : StageAnimation
{
    public override bool Step(int milliseconds)
    {
        float part = (CanvasManager.CameraScale - fade.scaleFrom) / (fade.scaleTo - fade.scaleFrom);
        node.OwnAlpha = float.Lerp(fade.scaleAlphaFrom, fade.scaleAlphaTo, Math.Clamp(part, 0, 1));
        return true;
    }
}
