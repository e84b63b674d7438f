namespace Velmora.Engine.Drawing.Effects;

/// <summary>Turns a camera's picture into the brown of old photographs.</summary>
public sealed class SepiaEffect() : CameraEffect("Sepia");
