using System.Text;
using Velmora.Tools.Licences;

if (args is not [string sources, string libraries, string target])
{
    Console.Error.WriteLine("Usage: Licences FOLDER_OF_SOURCES LIST_OF_LIBRARY_FILES TARGET_FILE");
    return 2;
}

try
{
    // Each part begins with a form feed, by which the game finds it.
    StringBuilder text = new();
    text.Append("What others have made for Velmora, and the licences under which it comes with the game.\n");
    foreach ((string title, string content) in Credits.Read(sources).Concat(Package.ReadLicences(File.ReadAllLines(libraries))))
        text.Append($"\n\f\n{title}\n{new string('=', Math.Min(title.Length, 80))}\n\n{content}\n");

    File.WriteAllText(target, text.ToString());
    return 0;
}
catch (InvalidDataException mistake)
{
    // As the build wants to read it.
    Console.Error.WriteLine($"licences : error LICENCE: {mistake.Message}");
    return 1;
}
