using Velmora.Tools.StoryPackages;

if (args is not [string stories, string target])
{
    Console.Error.WriteLine("Usage: StoryPackages FOLDER_OF_STORIES TARGET_FOLDER");
    return 2;
}

stories = Path.GetFullPath(stories);
List<string> mistakes = [];
Directory.CreateDirectory(target);
using FileStream turn = WaitForTurn(Path.Combine(target, "packing.lock"));
string[] packages = [.. new StoryFolder(stories, mistakes.Add).Pack(target)];

// Packages of stories that are gone, refused, or have another name now.
foreach (string old in Directory.GetFiles(target, "*.zip").Except(packages))
    File.Delete(old);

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

// In this form a mistake shows up among the warnings of the build: the other stories are there to be played.
mistakes.ForEach(mistake => Console.Error.WriteLine($"stories : warning STORY : {mistake}"));
File.WriteAllLines(Path.Combine(target, "mistakes.txt"), mistakes);
return mistakes.Count == 0 ? 0 : 1;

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
