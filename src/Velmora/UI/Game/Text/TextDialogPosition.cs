namespace Velmora.UI.Game.Text;

/// <summary>Where a line stands: towards the one who speaks.</summary>
public enum TextDialogPosition
{
    Left = 0,
    Right = 1,
    Center = 2,
}
