using Velmora.Data.Resources;
using Velmora.Models.Files;

namespace Velmora.Models;

/// <summary>Loads figures from model files of the installed resource provider.</summary>
public static class PmxLoader
{
    /// <summary>
    /// Puts a figure into the active scene. None when there is no such file, or when it is of an unknown kind, which the log tells.
    /// </summary>
    /// <exception cref="IOException">The file ends too early.</exception>
    /// <exception cref="InvalidDataException">The file contradicts itself.</exception>
    public static MMDModel? Load(string path)
    {
        if (ResourceProvider.LoadBytes(path) is not { } bytes || !PmxReader.IsPmx(bytes))
            return null;

        try
        {
            return new ModelBuilder(new PmxReader(bytes).Read(), path).Build();
        }
        catch (UnsupportedModelException error)
        {
            Log.Error(error.Message);
            return null;
        }
    }
}
