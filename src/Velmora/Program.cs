using Velmora;
using Velmora.Core.Constants;
using Velmora.Engine.Backends.Desktop;

StartOptions options = StartOptions.Read(args);
AppPaths.Use("Velmora", args);
Log.WriteTo(Path.Combine(AppPaths.Data, "velmora.log"));
AppDomain.CurrentDomain.UnhandledException += (_, crash) => Log.Exception((Exception)crash.ExceptionObject);

var window = new DesktopBackend("Velmora", options.Size);
GameLoop.Start(window);
GlobalSceneManager.StartScene = options.Scene;
Scenes.Load(SceneNames.Global);
if (options.Screenshot is { } file)
    _ = TakePicture(file);

GameLoop.Run();

async Task TakePicture(string path)
{
    await Task.Delay(TimeSpan.FromSeconds(options.After));
    window.TakePicture(picture =>
    {
        picture.SavePng(path);
        GameLoop.Quit();
    });
}
