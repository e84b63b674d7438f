using Velmora.Tools.StoryPackages;

if (args is not [string stories, string target])
{
    Console.Error.WriteLine("Usage: StoryPackages FOLDER_OF_STORIES TARGET_FOLDER");
    return 2;
}

try
{
    Directory.CreateDirectory(target);
    StoryPackage[] sources = [.. Directory.GetFiles(stories, "manifest.xml", SearchOption.AllDirectories)
        .Order(StringComparer.Ordinal)
        .Select(manifest => new StoryPackage(Path.GetDirectoryName(manifest)!))];
    if (sources.GroupBy(source => source.Name).FirstOrDefault(same => same.Count() > 1) is { } twins)
        throw new InvalidDataException($"These have one package name, \"{twins.Key}\": {string.Join(", ", twins.Select(twin => twin.ManifestPath))}");

    string[] packages = [.. sources.Select(source => source.Write(target))];

    // Packages of stories that are gone or have another name now.
    foreach (string old in Directory.GetFiles(target, "*.zip").Except(packages))
        File.Delete(old);

    return 0;
}
catch (Exception exception) when (exception is IOException or InvalidDataException)
{
    // In this form the message shows up among the errors of the build.
    Console.Error.WriteLine($"{stories} : error STORY : {exception.Message}");
    return 1;
}
