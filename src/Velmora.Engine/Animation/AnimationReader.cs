/*
 * Turns the XML of an animator into AnimatorStates. Read takes each child element as a state, and
 * ReadState fills its clip with events and with the curves of its other children. Each attribute
 * of a "Move" element is one property whose text holds all its keys, and ReadCurves splits it into
 * one curve for each number. Unknown elements or words, missing attributes and malformed keys end
 * the reading with a TemplateException that carries the XML node concerned.
 */
using System.Xml.Linq;
using Velmora.Engine.Drawing;
using Velmora.Engine.Templates;
using Velmora.Engine.Templates.Plans;
using Velmora.Engine.Tweens;

namespace Velmora.Engine.Animation;

/// <summary>Reads the states of an animator, with their clips, from XML.</summary>
internal static class AnimationReader
{
    private static readonly string[] StateWords = ["name", "next", "loop", "speed", "when", "from"];
    private static readonly string[] EventWords = ["at", "call", "text"];

    public static AnimatorStates Open(string file) => Read(TemplateFile.Read(file), Path.GetFileNameWithoutExtension(file));

    public static AnimatorStates Read(XElement source, string name)
    {
        // All states are read before any link is checked, so "next" and "from" may name a state
        // further down. Animator relies on this check: it uses what it finds for Next without
        // testing for null.
        AnimatorState[] states = [.. source.Elements().Select(ReadState)];
        foreach (XAttribute link in source.Elements().Attributes().Where(link => link.Name.LocalName is "next" or "from"))
        {
            if (!Array.Exists(states, state => state.Name == link.Value))
                throw new TemplateException(link, $"There is no state '{link.Value}'.{Suggestion.For(link.Value, states.Select(state => state.Name))}");
        }

        return new AnimatorStates(name, states);
    }

    private static AnimatorState ReadState(XElement element)
    {
        Check(element, "State", StateWords);
        string name = Need(element, "name").Value;
        var clip = new AnimationClip { Name = name, Loops = ReadSwitch(element.Attribute("loop")) };
        foreach (XElement child in element.Elements())
        {
            if (child.Name == "Event")
                clip.Add(ReadEvent(child));
            else
                AddCurves(clip, child);
        }

        return new AnimatorState
        {
            Name = name,
            Clip = clip,
            Next = element.Attribute("next")?.Value,
            SpeedName = element.Attribute("speed")?.Value,
            When = element.Attribute("when")?.Value,
            From = element.Attribute("from")?.Value,
        };
    }

    /// <summary>
    /// A missing attribute means false, but one that is present must be a true or false that
    /// bool.TryParse accepts.
    /// </summary>
    private static bool ReadSwitch(XAttribute? attribute)
    {
        if (attribute is null)
            return false;

        return bool.TryParse(attribute.Value, out bool isOn) ? isOn : throw new TemplateException(attribute, $"'{attribute.Value}' should be true or false.");
    }

    private static ClipEvent ReadEvent(XElement element)
    {
        Check(element, "Event", EventWords);
        XAttribute at = Need(element, "at");
        return new ClipEvent(Numbers.Read(at.Value, at, 1)[0], Need(element, "call").Value, element.Attribute("text")?.Value);
    }

    /// <summary>Reads an element that moves one object: each attribute is a property with its keys.</summary>
    private static void AddCurves(AnimationClip clip, XElement element)
    {
        // Besides "of", the allowed words are the keys of AnimatedProperty, so both stay in step.
        Check(element, "Move", ["of", .. AnimatedProperty.Names]);
        string path = element.Attribute("of")?.Value ?? "";
        foreach (XAttribute attribute in element.Attributes().Where(attribute => attribute.Name != "of"))
        {
            string property = attribute.Name.LocalName;
            Curve[] curves = ReadCurves(attribute);
            // The position of a number picks its letter: "at" with two numbers gives "at.x" and
            // "at.y". Colors become "color.x" to "color.w", which Find maps to the same numbers as
            // r, g, b and a.
            for (int i = 0; i < curves.Length; i++)
                clip.Add(path, AnimatedProperty.NameOf(property, i), curves[i]);
        }
    }

    /// <summary>Reads "0: 0 -24; 0.25: 0 0 outBack" as one curve for each number; the word names the way to its key.</summary>
    private static Curve[] ReadCurves(XAttribute attribute)
    {
        // Stays null until the first key, whose count of numbers decides how many curves there
        // are.
        Curve[]? curves = null;
        foreach (string key in attribute.Value.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            int colon = key.IndexOf(':');
            if (colon < 0)
                throw new TemplateException(attribute, $"'{key}' should be a time and a value, as in '0.25: 1'.");

            float time = Numbers.Read(key[..colon], attribute, 1)[0];
            string value = key[(colon + 1)..].Trim();
            // The last word is tried as an ease: "0 0 outBack" is cut into "0 0" and "outBack". If
            // no ease has that name, as with the -24 in "0 -24", the whole text is the value and
            // the key gets Ease.Linear.
            int last = value.LastIndexOf(' ');
            Ease? ease = Ease.Find(value[(last + 1)..]);
            float[] numbers = ReadValue(ease is null ? value : value[..last], attribute);

            curves ??= [.. numbers.Select(_ => new Curve())];
            // Each number belongs to the curve at its index, so "0: 0 -24; 1: 5" is refused: the
            // second key has one number for two curves.
            if (numbers.Length != curves.Length)
                throw new TemplateException(attribute, $"'{key}' should have as many numbers as the keys before it.");

            for (int i = 0; i < numbers.Length; i++)
                curves[i].Add(new CurveKey(time, numbers[i], Ease: ease ?? Ease.Linear));
        }

        // Reached with null when the attribute is empty or holds only semicolons, since empty
        // parts are dropped by the split.
        return curves ?? throw new TemplateException(attribute, "This needs keys, as in '0: 0; 0.25: 1'.");
    }

    private static float[] ReadValue(string text, XAttribute attribute)
    {
        // A color always gives four numbers, however it is written, so its keys always agree in
        // count.
        if (attribute.Name == "color")
        {
            Color color = Styles.ReadColor(text, attribute);
            return [color.R, color.G, color.B, color.A];
        }

        float[] numbers = Numbers.Read(text, attribute, 1, 2, 3);

        // One number scales evenly.
        return attribute.Name == "scale" && numbers.Length == 1 ? [numbers[0], numbers[0]] : numbers;
    }

    private static XAttribute Need(XElement element, string name) =>
        element.Attribute(name) ?? throw new TemplateException(element, $"This needs '{name}'.");

    /// <summary>
    /// Called before an element's content is used, so a misspelt word is reported with a suggestion
    /// instead of being ignored.
    /// </summary>
    private static void Check(XElement element, string name, IReadOnlyList<string> words)
    {
        if (element.Name != name)
            throw new TemplateException(element, $"'{element.Name}' cannot stand here, only '{name}'.");

        foreach (XAttribute attribute in element.Attributes())
        {
            if (!words.Contains(attribute.Name.LocalName))
                throw new TemplateException(attribute, $"'{name}' has no '{attribute.Name}'.{Suggestion.For(attribute.Name.LocalName, words)}");
        }
    }
}
