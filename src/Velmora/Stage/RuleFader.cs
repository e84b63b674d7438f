using System.Collections;
using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Effects;

namespace Velmora.Stage;

/// <summary>Lets the picture of its camera appear along a rule picture, and is off at other times.</summary>
public sealed class RuleFader() : CameraEffect("RuleFade")
{
    /// <summary>Shows the picture from nothing to all of it, over some seconds.</summary>
    public void Fade(Texture rule, float time)
    {
        Material.Set("Rule", rule);
        Enabled = true;
        StopAllTasks();
        StartTask(Run(time));
    }

    private IEnumerator Run(float duration)
    {
        for (float time = 0; time < duration; time += Clock.DeltaTime)
        {
            Material.Set("Rate", time / duration);
            yield return null;
        }

        Material.Set("Rate", 1);
        yield return null;
        Enabled = false;
    }
}
