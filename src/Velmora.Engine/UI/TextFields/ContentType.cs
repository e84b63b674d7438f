namespace Velmora.Engine.UI.TextFields;

/// <summary>What an input field takes, from the player and from code alike.</summary>
public enum ContentType
{
    Standard,
    IntegerNumber,

    /// <summary>Any text that does not begin with a blank.</summary>
    Name,
}
