using Velmora.Engine.Templates;

namespace Velmora.Engine.Animation;

/// <summary>The states of an animator; it begins with the first one. They are written as XML, see docs/animations.md.</summary>
public sealed class AnimatorStates(string name, params IReadOnlyList<AnimatorState> all)
{
    public string Name => name;

    public IReadOnlyList<AnimatorState> All => all;

    /// <summary>Reads states from XML text; the name stands for it in messages.</summary>
    public static AnimatorStates Parse(string text, string name) => AnimationReader.Read(TemplateFile.Parse(text, name), name);

    public AnimatorState? Find(string state) => all.FirstOrDefault(candidate => candidate.Name == state);
}
