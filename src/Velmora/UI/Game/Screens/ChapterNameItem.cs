using System.Collections;
using Velmora.Data.Master;
using Velmora.Engine.Tasks;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;

namespace Velmora.UI.Game.Screens;

/// <summary>Names a chapter over its first picture.</summary>
public sealed class ChapterNameItem : Component
{
    private const float FadeSeconds = 0.35f;
    private const float ReadingSeconds = 1.8f;

    private FrameTask? showing;

    public Label? Number { get; set; }

    public Label? ChapterName { get; set; }

    private static bool IsPlayerInHurry => Input.WasButtonPressed(0) || Input.WasGoOnPressed;

    /// <summary>It comes and goes by itself, and nothing waits for it; a tap makes it go sooner.</summary>
    public void Show(int number, string name)
    {
        Number.SetText(string.Format(MasterDataManager.I18N("CHAPTER_NUMBER"), number));
        ChapterName.SetText(name);
        SceneObject.IsActive = true;
        showing?.Stop();
        showing = StartTask(ComeAndGo());
    }

    private IEnumerator ComeAndGo()
    {
        SceneObject.GetOrAddComponent<CanvasGroup>().Alpha = 0;
        yield return Tween.Alpha(SceneObject, 1, FadeSeconds);
        for (float read = 0; read < ReadingSeconds && !IsPlayerInHurry; read += Clock.DeltaTime)
            yield return null;

        yield return Tween.Alpha(SceneObject, 0, FadeSeconds);
        SceneObject.IsActive = false;
    }
}
