using Velmora.Engine.Platform;

namespace Velmora.LocalServer.Stories;

/// <summary>How the package of a story is read, which its author may pack anew at any moment.</summary>
public static class PackageFile
{
    /// <summary>Opens it so that a newer one can take its place meanwhile, on Windows too.</summary>
    public static FileStream Open(string path) => BusyFile.Open(path);
}
