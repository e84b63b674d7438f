namespace Velmora.Engine.Platform;

/// <summary>The system's clipboard while there is a window, a private one otherwise.</summary>
public static class Clipboard
{
    private static string ownText = "";
    private static Func<string> read = ReadOwn;
    private static Action<string> write = WriteOwn;

    public static string Text
    {
        get => read();
        set => write(value);
    }

    /// <summary>Lets a backend stand in with the clipboard of its system.</summary>
    internal static void Connect(Func<string> systemRead, Action<string> systemWrite) => (read, write) = (systemRead, systemWrite);

    internal static void Reset()
    {
        ownText = "";
        Connect(ReadOwn, WriteOwn);
    }

    private static string ReadOwn() => ownText;

    private static void WriteOwn(string text) => ownText = text;
}
