using Velmora.Engine.Drawing;
using Velmora.UI.Game;

namespace Velmora.UI.Endings;

/// <summary>Finds the picture that a story has of an ending: the file <c>endings/NUMBER.png</c> of its package.</summary>
internal static class EndingPicture
{
    /// <summary>None where the story has no such picture.</summary>
    public static Sprite? Load(int ending) =>
        $"{GameManager.EndingPictures}{ending}.png" is var name && StoryPicture.Has(name) ? StoryPicture.Load(name) : null;
}
