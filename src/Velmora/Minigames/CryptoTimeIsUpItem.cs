using System.Collections;
using Velmora.Engine.Tasks;
using Velmora.Engine.UI;

namespace Velmora.Minigames;

/// <summary>A banner that says for some seconds that the time is up.</summary>
public sealed class CryptoTimeIsUpItem : Component
{
    public Label? TextTimeIsUp { get; set; }

    /// <param name="seconds">How long the banner stays.</param>
    /// <param name="message">What it says; empty for the usual.</param>
    /// <param name="onFinish">Called when it is gone.</param>
    public void Open(float seconds, string message, Action onFinish)
    {
        SceneObject.IsActive = true;
        if (message.Length > 0)
            TextTimeIsUp.SetText(message);

        StopAllTasks();
        StartTask(Show());

        IEnumerator Show()
        {
            yield return Wait.Seconds(seconds);
            SceneObject.IsActive = false;
            onFinish();
        }
    }
}
