using Velmora.Engine.Animation;
using Velmora.UI.Framework;

namespace Velmora.UI.Dialogs;

/// <summary>
/// Closes a unit with an animation: its animators play the state "out", and the first one to arrive at "stop" ends it.
/// </summary>
public sealed class DialogItem : Component
{
    private const string Out = "out";
    private const string Stop = "stop";

    private bool isPlaying;

    /// <summary>What is hidden in the end.</summary>
    public HXUIBase? Parent { get; set; }

    public List<Animator> Animators { get; set; } = [];

    /// <summary>For a button that only closes.</summary>
    public void OnClickClose()
    {
        if (Parent is HXUIModal dialog)
            dialog.Close();
        else
            PlayOut();
    }

    public void PlayOut()
    {
        if (isPlaying)
            return;

        isPlaying = true;
        foreach (Animator animator in Animators)
            animator.Play(Out);
    }

    protected override void OnFrame()
    {
        if (!isPlaying || (Animators.Count > 0 && !Animators.Exists(HasArrived)))
            return;

        isPlaying = false;
        Parent.Alive()?.Hide();
    }

    /// <summary>What the dialog has switched off moves no more.</summary>
    private static bool HasArrived(Animator animator) => !animator.SceneObject.IsActiveInTree || animator.IsIn(Stop);
}
