using Velmora.UI.Framework;

namespace Velmora.UI.Dialogs;

/// <summary>Keeps the player from pressing anything while the game is busy.</summary>
public sealed class ModalLoading : HXUIModal
{
    public override bool IsSign => true;
}
