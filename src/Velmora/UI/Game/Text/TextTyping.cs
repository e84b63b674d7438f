using Velmora.Engine.Tweens;
using Velmora.Engine.UI;

namespace Velmora.UI.Game.Text;

/// <summary>Lets the texts of a label appear letter by letter, where that is wanted.</summary>
/// <param name="owner">Carries the tween, and ends it.</param>
/// <param name="findLabel">Tells the label, which a template may set late.</param>
public sealed class TextTyping(Component owner, Func<Label?> findLabel)
{
    private const string TypeTween = "typeLetters";

    private readonly TaggedTextTypewriter typewriter = new();
    private float letterInterval;

    public bool IsWanted { get; set; }

    public bool IsWriting { get; private set; }

    /// <param name="text">The text with its tags.</param>
    /// <param name="isTyped">Whether this one may appear letter by letter.</param>
    /// <param name="interval">Seconds for each letter.</param>
    public void Show(string text, bool isTyped, float interval)
    {
        Tween.Stop(owner.SceneObject, TypeTween);
        IsWriting = false;
        typewriter.Parse(text);
        letterInterval = interval;

        if (IsWanted && isTyped)
            Restart();
        else
            findLabel().SetText(text);
    }

    public void Restart()
    {
        if (!IsWanted)
            return;

        Tween.Stop(owner.SceneObject, TypeTween);
        IsWriting = true;
        int length = typewriter.Length;
        Tween.Value(owner.SceneObject, 0, length, length * letterInterval, Type, Complete, TypeTween);

        void Type(float count) => findLabel().SetText(typewriter.GetTypedText((int)count));
    }

    public void Complete()
    {
        Tween.Stop(owner.SceneObject, TypeTween);
        findLabel().SetText(typewriter.GetTypedText());
        IsWriting = false;
    }
}
