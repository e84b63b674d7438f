namespace Velmora.Engine.Drawing.Effects;

/// <summary>Takes the colours out of a camera's picture.</summary>
public sealed class GreyscaleEffect() : CameraEffect("Greyscale");
