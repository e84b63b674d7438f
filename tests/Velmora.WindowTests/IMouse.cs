using System.Numerics;

namespace Velmora.WindowTests;

/// <summary>What the player of a test points and clicks with.</summary>
internal interface IMouse
{
    /// <summary>Goes to a point of the view, counted from its bottom-left corner.</summary>
    void MoveTo(Vector2 point);

    void Press(bool isDown);
}
