using System.Numerics;
using Velmora.Core.Util.Files;
using Velmora.Data.Stories;
using Velmora.Scenario;

namespace Velmora.Debug.Preview;

/// <summary>
/// The game's end of the link to an author's editor. What the game asks and tells on its way is static and needs no link; without one
/// nobody hears of it. Messages from the editor need the component.
/// </summary>
public sealed partial class EditorInteractManager : SingletonComponent<EditorInteractManager>
{
    private static bool isShiftHeld;
    private static bool isCtrlHeld;

    static EditorInteractManager() => GameLoop.Resetting += () => isShiftHeld = isCtrlHeld = false;

    /// <summary>True where an editor owns the game: stories neither save nor lead on. No build has that.</summary>
    public static bool IsInEditorMode => false;

    /// <summary>True while an editor shows a single place of a story: nothing can be chosen there.</summary>
    public static bool IsInPreviewMode =>
        FindInstance()?.runner?.Engine.Alive() is not null && GameManager.FindInstance() is { IsInGame: false };

    /// <summary>Held on the keyboard of the game or of the editor.</summary>
    public static bool ShiftButton => isShiftHeld || Input.IsKeyDown(Key.LeftShift) || Input.IsKeyDown(Key.RightShift);

    public static bool CtrlButton => isCtrlHeld || Input.IsKeyDown(Key.LeftControl) || Input.IsKeyDown(Key.RightControl);

    /// <summary>The script of a chapter has come to its end.</summary>
    public static void OnPlovraFinish()
    {
    }

    /// <summary>A command is played.</summary>
    public static void OnCommandExecute(int commandId)
    {
    }

    /// <summary>The flags of a preview; none while there is none.</summary>
    public static ScenarioFlags? GetChapterFlags() => IsInPreviewMode ? GameManager.Instance.LoadedSaveData?.ChapterFlags : null;

    public static ScenarioFlags? GetEndFlags() => IsInPreviewMode ? GameManager.Instance.LoadedSaveData?.EndFlags : null;

    /// <summary>A preview has come to its place.</summary>
    public static void SendState() => Tell(nameof(SendState), "state", SceneStateManager.GetState().ToJson());

    /// <summary>The author has moved an object of the stage.</summary>
    public static void OnPreviewUpdatePosScale(string name, Vector2 position, float scale) =>
        Tell(nameof(OnPreviewUpdatePosScale), "place", JsonHelper.ToJson(new { name, x = position.X, y = position.Y, scale }));

    /// <summary>The author has moved the stage's camera.</summary>
    public static void OnPreviewUpdateCamPosScale(Vector2 position, float scale) =>
        Tell(nameof(OnPreviewUpdateCamPosScale), "place", JsonHelper.ToJson(new { x = position.X, y = position.Y, scale }));

    /// <summary>The editor has left: it can neither let time go on any more nor take its fingers off the keys.</summary>
    internal static void LetGo()
    {
        Clock.TimeScale = 1;
        isShiftHeld = isCtrlHeld = false;
    }

    /// <summary>True for a name with question marks behind it, which asks for the resource to be loaded anew; they are cut off.</summary>
    public static bool ShouldReload(ref string name)
    {
        if (!name.EndsWith('?'))
            return false;

        name = name.TrimEnd('?');
        return true;
    }

    private static void Tell(string news, string what, string json) =>
        TCPServer.FindInstance()?.Send($$"""{"news":"{{news}}","{{what}}":{{json}}}""");
}
