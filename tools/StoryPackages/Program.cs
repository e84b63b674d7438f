using Velmora.Tools.StoryPackages;

if (args is not [string stories, string target])
{
    Console.Error.WriteLine("Usage: StoryPackages FOLDER_OF_STORIES TARGET_FOLDER");
    return 2;
}

stories = Path.TrimEndingDirectorySeparator(Path.GetFullPath(stories));
target = Path.GetFullPath(target);
Directory.CreateDirectory(target);
using FileStream turn = WaitForTurn(Path.Combine(target, "packing.lock"));

// What authors have to know. Whoever starts this tool tells them, also when there is nothing new to pack.
string list = Path.Combine(target, "mistakes.txt");
if (!HasChangedSince(File.GetLastWriteTimeUtc(list)))
    return 0;

DateTime begin = DateTime.UtcNow;
List<string> mistakes = [];
string[] packages = [.. new StoryFolder(stories, mistakes.Add).Pack(target)];

// Packages of stories that are gone, refused, or have another name now. Where names have no case, one that differs only in that is the new one.
string[] found = Directory.GetFiles(target, "*.zip");
foreach (string old in found.Except(packages))
{
    if (packages.Except(found).FirstOrDefault(package => package.Equals(old, StringComparison.OrdinalIgnoreCase)) is { } renamed)
        File.Move(old, renamed);
    else
        File.Delete(old);
}

foreach (string old in Directory.GetFiles(target, $"*{StoryPackage.PutAside}"))
{
    try
    {
        File.Delete(old);
    }
    catch (Exception refusal) when (refusal is IOException or UnauthorizedAccessException)
    {
        // On Windows a game may still read it. The next run deletes it.
    }
}

// The game can move to another folder before an author reads them. What was saved meanwhile is newer than the list.
char slash = Path.DirectorySeparatorChar;
File.WriteAllLines(list, mistakes.Select(mistake => mistake.Replace($"{stories}{slash}", $"{Path.GetFileName(stories)}{slash}", StringComparison.Ordinal)));
File.SetLastWriteTimeUtc(list, begin);
return 0;

// A folder is as new as the last name that came into it or left it.
bool HasChangedSince(DateTime time) => Directory.EnumerateFileSystemEntries(stories, "*", SearchOption.AllDirectories)
    .Where(entry => entry != target && Path.GetDirectoryName(entry) != target)
    .Append(stories)
    .Append(typeof(StoryFolder).Assembly.Location)
    .Any(entry => File.GetLastWriteTimeUtc(entry) > time);

// Two who read together start their games at once, and each of these packs the stories.
static FileStream WaitForTurn(string file)
{
    while (true)
    {
        try
        {
            return new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException) when (File.Exists(file))
        {
            Thread.Sleep(50);
        }
    }
}
