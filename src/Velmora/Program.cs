using Velmora;
using Velmora.Core.Configuration;
using Velmora.Core.Constants;
using Velmora.Data.Resources;
using Velmora.Engine.Backends.Desktop;
using Velmora.Engine.Templates;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.LocalServer;
using Velmora.LocalServer.Stories;
using Velmora.Server.Transport;
using Velmora.Services.Platform;

ConsoleWindow.LetGo();
StartOptions? options = null;
try
{
    options = StartOptions.Read(args);
    if (options.IsQuestion)
    {
        Console.WriteLine(StartOptions.Usage);
        return 0;
    }

    SecondPlayer.SharedOptions = options.SharedOptions;
    SecondPlayer.OwnOptions = options.AllOptions;
    SecondPlayer.OwnFolder = options.UserFolder;
    options.Server?.Check();
    AppPaths.Use(options.AppName, options.PlayersFolder);
    Log.WriteTo(Path.Combine(AppPaths.Data, "velmora.log"));
    AppDomain.CurrentDomain.UnhandledException += (_, crash) => Log.Exception((Exception)crash.ExceptionObject);

    if (!Directory.Exists(Resources.Folder))
        throw new StartException($"The game's own files are missing: there is no folder {Resources.Folder}.");

    CheckOwnStory(options);

    // An author's story for one needs no account, so it begins with its title. Two players meet in a room of the server.
    bool needsServer = options.Story is null || options.Server is not null || StoryData.Read(StoryFiles.PackageFolder, options.Story).IsForTwo;
    string? scene = options.Scene ?? (needsServer ? null : SceneNames.Title);
    if (scene is not null && !Scenes.Exists(scene))
        throw new StartException($"The game has no scene \"{scene}\".");

    DesktopBackend.CheckDisplay();
    GameLoop.Start(new HeadlessBackend());
    MVPConfigAsset.ChosenStory = options.Story;
    Build.IsDevelopment = options.IsDeveloper;
    if (options.Server is { } server)
        ServerAccess.VisitServer(server);
    else
        NetworkManager.UseLocalServer(
            options.IsDeveloper ? ServerFolder.DeveloperData : ServerFolder.DefaultData, isNeededSoon: scene is null || options.IsHost, options.IsHost);

    GlobalSceneManager.StartScene = scene;
    Scenes.Load(SceneNames.Global);
    if (options.IsDeveloper)
        Scenes.LoadAdditive(SceneNames.PreviewLink);

    if (options.Link is { } link)
        DeeplinksManager.OnDeeplink(link);

    DesktopBackend.OpenSoundAhead();
    DesktopBackend window = GameLoop.MoveInto(() => new DesktopBackend("Velmora", options.Size, background: GameColors.Night));
    if (options.Screenshot is { } file)
        _ = TakePicture(window, file, options.After);

    GameLoop.Run();

    // The last place in the story is on its way to the server.
    HttpTransfer.FinishUploads(TimeSpan.FromSeconds(1));
    return 0;
}
catch (StartException problem)
{
    string message = problem.IsSecondRun ? $"{problem.Message}\n\nA second player starts it with\n{SecondPlayer.Command}" : problem.Message;
    Console.Error.WriteLine($"Velmora cannot start. {message}");

    // Who gets an option wrong, or wants a picture, looks at the console, if there is one.
    if (options is { Screenshot: null } || !ConsoleWindow.HasReader)
    {
        // The list is too wide for a window.
        ShowProblem(message
            .Replace(StartOptions.Usage, "\nIn a terminal, --help lists all options.", StringComparison.Ordinal)
            .Replace(" --user-folder", "\n--user-folder", StringComparison.Ordinal));
    }

    return 1;
}

// The game's own story stands in a file that authors edit. A friend's server has its own.
static void CheckOwnStory(StartOptions options)
{
    try
    {
        string story = MVPConfigAsset.Current.PackageName;
        if (options is { Story: null, Server: null })
            StartOptions.CheckStory(story);
    }
    catch (InvalidDataException mistake)
    {
        // It begins with the file's path.
        throw new StartException(Path.Combine(Resources.Folder, mistake.Message));
    }
    catch (StartException mistake)
    {
        throw new StartException($"{mistake.Message} The game's own is named in {Path.Combine(Resources.Folder, "Individual", "mvp_config.json")}.");
    }
}

static void ShowProblem(string problem)
{
    if (Resources.Load<Template>("Prefabs/Windows/StartProblem") is not { } template)
        return;

    try
    {
        GameLoop.Start(new DesktopBackend("Velmora", (420, 560)));
        SceneObject message = template.Instantiate();
        message.Child<Label>("message").SetText(problem);
        message.Child<Button>("ok")!.Click.Add(GameLoop.Quit);
        GameLoop.Run();
    }
    catch (StartException)
    {
        // Without a display the console has to do.
    }
}

static async Task TakePicture(DesktopBackend window, string file, float after)
{
    await Task.Delay(TimeSpan.FromSeconds(after));
    window.TakePicture(picture =>
    {
        GameLoop.Quit();
        try
        {
            picture.SavePng(file);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The picture cannot be written: {exception.Message}");
        }
    });
}
