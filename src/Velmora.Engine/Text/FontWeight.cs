namespace Velmora.Engine.Text;

/// <summary>How heavy letters are; a family gives the closest that it has.</summary>
public enum FontWeight
{
    Regular = 500,
    Bold = 700,
    ExtraBold = 800,
}
