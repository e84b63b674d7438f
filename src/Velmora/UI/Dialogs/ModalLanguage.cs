namespace Velmora.UI.Dialogs;

/// <summary>Lets the player choose the language. Its message says where to change it later.</summary>
public sealed class ModalLanguage : ModalList;
