using Velmora.Engine.Drawing;

namespace Velmora.Engine.Text;

/// <summary>A stretch of text whose tags say the same; what they leave open comes from the text's own style.</summary>
public readonly record struct TextRun(int Start, int End, bool Bold = false, bool Italic = false, float? Size = null, Color? Color = null);
