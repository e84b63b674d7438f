using Velmora.Engine.Platform;

namespace Velmora.Engine;

/// <summary>Calls what components, listeners and tasks do. An exception ends only the one call that it came from, never the frame.</summary>
internal static class Safely
{
    public static void Call(Action call) => Call(call, static call => call());

    /// <summary>The same for calls that happen every frame: with what it needs as an argument, a call makes no garbage.</summary>
    public static void Call<T>(T argument, Action<T> call)
    {
        try
        {
            call(argument);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }
}
