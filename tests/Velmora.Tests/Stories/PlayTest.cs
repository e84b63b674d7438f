using System.IO.Compression;
using System.Text;
using Velmora.Core.Configuration;
using Velmora.Core.Constants;
using Velmora.Data.Resources;
using Velmora.Engine.Tests;

namespace Velmora.Tests.Stories;

/// <summary>A test on the whole game, from the title page on, with a small story of its own.</summary>
public abstract class PlayTest : EngineTest
{
    private int edition = 1;

    protected PlayTest()
    {
        UseOwnStories();
        Reader = new StoryReader(Tap, () => Step(0.1f));
        Log.Written += entry => Logged.Add(entry.Message);
    }

    protected StoryReader Reader { get; }

    protected List<string> Logged { get; } = [];

    /// <summary>The engine that the story's manifest asks for.</summary>
    protected string EngineVersion { get; set; } = "1";

    /// <summary>What the manifest says of the screen.</summary>
    protected string Resolution { get; set; } = "";

    /// <summary>Further files of the story, or others in place of those that every story of a test has.</summary>
    protected Dictionary<string, byte[]> Files { get; } = [];

    private static string PackageFile => Path.Combine(StoryFiles.PackageFolder, $"{MVPConfigAsset.Current.PackageName}.zip");

    /// <summary>Makes the package of a story with one chapter for each script.</summary>
    protected void WriteStory(params string[] scripts)
    {
        using ZipArchive package = CreatePackage();
        Add("stage.xml", """<canvas w="828" h="1472"><layer name="sky" camera="background"/><node name="pier"><image path="pier.png" w="9" h="9"/></node></canvas>""");
        Add("canvas", """<canvas><character name="keeper" nickname="Orrin"/></canvas>""");
        foreach ((int index, string script) in scripts.Index())
            Add($"chapter{index + 1}.txt", script);

        string chapters = string.Concat(scripts.Index().Select(chapter =>
            $"""<chapter id="{chapter.Index + 1}" path="chapter{chapter.Index + 1}.txt" canvas="stage.xml"/>"""));
        Add("manifest.xml", $"""
            <manifest package="{MVPConfigAsset.Current.PackageName}" version="{edition}"><engine version="{EngineVersion}"/>{Resolution}
            <episodes><episode id="1"><chapters>{chapters}</chapters></episode></episodes></manifest>
            """);

        foreach ((string name, byte[] bytes) in Files)
            Write(package, name, bytes);

        void Add(string name, string text)
        {
            if (!Files.ContainsKey(name))
                Write(package, name, Encoding.UTF8.GetBytes(text));
        }
    }

    /// <summary>Makes the package of a story of nothing but <see cref="Files"/>.</summary>
    protected void WriteFiles()
    {
        using ZipArchive package = CreatePackage();
        foreach ((string name, byte[] bytes) in Files)
            Write(package, name, bytes);
    }

    /// <summary>Changes the package's bytes.</summary>
    protected static void Damage(Func<byte[], byte[]> change) => File.WriteAllBytes(PackageFile, change(File.ReadAllBytes(PackageFile)));

    /// <summary>Begins at the title, without a server.</summary>
    protected static void OpenTitle()
    {
        GlobalSceneManager.StartScene = SceneNames.Title;
        Scenes.Load(SceneNames.Global);
    }

    /// <summary>Starts the game anew with a newer edition of the story. Of the run before, only what is on the disk lasts.</summary>
    protected void StartNewEdition(params string[] scripts)
    {
        GameLoop.Start(Backend, Time);
        UseOwnStories();
        edition++;
        WriteStory(scripts);
        OpenTitle();
    }

    private static ZipArchive CreatePackage()
    {
        Directory.CreateDirectory(StoryFiles.PackageFolder);
        return new ZipArchive(File.Create(PackageFile), ZipArchiveMode.Create);
    }

    private static void Write(ZipArchive package, string name, byte[] bytes)
    {
        using Stream file = package.CreateEntry(name).Open();
        file.Write(bytes);
    }

    protected static void UseOwnStories() => StoryFiles.PackageFolder = Path.Combine(AppPaths.Data, "stories");
}
