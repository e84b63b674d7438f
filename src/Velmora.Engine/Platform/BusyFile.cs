namespace Velmora.Engine.Platform;

/// <summary>
/// Another program may hold a file for a moment: a virus scanner, or a copy that is being made. Until then Windows refuses to read,
/// replace or delete it, and to rename what was just written.
/// </summary>
internal static class BusyFile
{
    private const int Attempts = 6;

    private const int MillisecondsBetweenAttempts = 50;

    /// <summary>Does something with a file, and waits for whoever holds it. What is refused for another reason, or for too long, is an error.</summary>
    public static T Retry<T>(Func<T> work)
    {
        for (int attempt = 1; ; attempt++)
        {
            try
            {
                return work();
            }
            catch (Exception refusal) when (attempt < Attempts && MayPass(refusal))
            {
                Thread.Sleep(MillisecondsBetweenAttempts);
            }
        }
    }

    public static void Retry(Action work) => Retry(() =>
    {
        work();
        return true;
    });

    /// <summary>Opens a file to read it, so that a newer one can take its place meanwhile, on Windows too.</summary>
    public static FileStream Open(string path) => Retry(() => new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete));

    /// <summary>Makes a file the sign of one process, until that closes it or ends; none while another one has it.</summary>
    public static FileStream? Claim(string path)
    {
        try
        {
            return Retry(() => new FileStream(path, FileMode.OpenOrCreate, FileAccess.Write, FileShare.None));
        }
        catch (IOException refusal) when (IsInUse(refusal))
        {
            return null;
        }
    }

    /// <summary>What Windows, Linux and macOS answer for a file that somebody else has locked.</summary>
    private static bool IsInUse(IOException refusal) => (refusal.HResult & 0xFFFF) is 32 or 33 or 11 or 35;

    /// <summary>Windows answers the same for a file that somebody reads, when it should be replaced, and for one that is protected.</summary>
    private static bool MayPass(Exception refusal) =>
        refusal is IOException error ? IsInUse(error) : refusal is UnauthorizedAccessException && OperatingSystem.IsWindows();
}
