namespace Velmora.Engine.UI;

/// <summary>Turns the pointer's doings into events of the interface.</summary>
public static class EventSystem
{
    internal static void Dispatch()
    {
    }
}
