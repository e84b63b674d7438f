using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

namespace Velmora.Tests.Stories;

/// <summary>A package on an empty stage, which a server offers and a game plays.</summary>
internal static class PlayableStory
{
    /// <summary>The smallest picture.</summary>
    public static readonly byte[] Dot =
        Convert.FromBase64String("iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==");

    /// <summary>Writes the package into the folder of stories, with a script for each chapter.</summary>
    /// <param name="folder">The stories.</param>
    /// <param name="package">The story's package name.</param>
    /// <param name="chapters">The scripts.</param>
    /// <param name="figures">Whom two players can be.</param>
    public static void Write(string folder, string package, string[] chapters, params string[] figures)
    {
        (string Name, byte[] Bytes)[] files =
        [
            ("stage.xml", Encoding.UTF8.GetBytes("""<canvas w="828" h="1472"><layer name="sky" camera="background"/></canvas>""")),
            .. figures.Select(figure => ($"figures/{figure}/style_0.png", Dot)),
            .. chapters.Select((script, index) => ($"chapter{index + 1}.txt", Encoding.UTF8.GetBytes(script))),
        ];
        string assets = string.Concat(files.Select(file =>
            $"""<asset hash="{Convert.ToHexStringLower(SHA256.HashData(file.Bytes))}" path="{file.Name}"/>"""));
        string manifest = string.Concat(chapters.Select((_, index) =>
            $"""<chapter id="{index + 1}" name="{index + 1}" path="chapter{index + 1}.txt" canvas="stage.xml"><assets>{assets}</assets></chapter>"""));
        string characters = string.Concat(figures.Select((figure, index) =>
            $"""<character id="{figure}" name="{figure}" avatarIndex="{index}"/>"""));
        Directory.CreateDirectory(Path.Combine(folder, "bin"));
        string path = Path.Combine(folder, "bin", $"{package}.zip");
        using (var archive = new ZipArchive(File.Create($"{path}.new"), ZipArchiveMode.Create))
        {
            foreach ((string name, byte[] bytes) in files.Append(("manifest.xml", Encoding.UTF8.GetBytes(
                $"""<manifest name="Test" package="{package}" version="1" saysName="{(chapters.Any(script => script.Contains("[name:")) ? "true" : "false")}"><engine version="1"/><episodes><episode id="1" name="Test"><chapters>{manifest}</chapters></episode></episodes><characters>{characters}</characters></manifest>"""))))
            {
                using Stream file = archive.CreateEntry(name).Open();
                file.Write(bytes);
            }
        }

        // A server may still be reading the old package: it is replaced, not written over.
        File.Move($"{path}.new", path, overwrite: true);
    }
}
