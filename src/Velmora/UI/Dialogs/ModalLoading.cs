using Velmora.UI.Framework;

namespace Velmora.UI.Dialogs;

/// <summary>Lies over everything while the game is busy. Whoever shows it hides it.</summary>
public sealed class ModalLoading : HXUIModal;
