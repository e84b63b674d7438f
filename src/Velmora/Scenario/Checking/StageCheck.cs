/*
 * Walks the top nodes of a stage layout and yields a sentence for each mistake, with the node's
 * Source in front where the place is added here. The public FindMistakes compares names across the
 * layout, then runs the private overload on what ForEach visits under each top node, and lets
 * FigureCheck judge that top node as well. The overload looks at files, colours, times and
 * variants, and asks ExplainIdle for at most one reason why a node does nothing. ReadCurves yields
 * nothing itself: it only loads an animation for the sake of the log.
 */
using Velmora.Engine.Templates;
using Velmora.Stage;
using Velmora.Stage.Animations;
using Velmora.Stage.Layout;

namespace Velmora.Scenario.Checking;

/// <summary>Tells an author what a stage layout has in vain: pictures that are not there, faces that never show, names that stand for two things.</summary>
internal static class StageCheck
{
    /// <summary>Rain can be fast, but who writes more thinks of pixels.</summary>
    private const float FastScroll = 20;

    /// <summary>
    /// This is an iterator, so nothing is checked, and no animation is read, until the caller
    /// enumerates the result.
    /// </summary>
    public static IEnumerable<string> FindMistakes(CanvasData layout, FileList files, FigureCheck figures)
    {
        // Holds the first node of each id, since TryAdd leaves an earlier entry alone. Names that
        // differ only in case are different names here.
        Dictionary<string, CanvasData.Node> known = new(StringComparer.Ordinal);
        foreach (CanvasData.Node top in layout.Nodes)
        {
            // A stage can have a place of its own for one of those that it includes.
            if (!known.TryAdd(top.id, top) && top.type != "include" && FileOf(known[top.id]) == FileOf(top))
                yield return $"{top.Source}: {known[top.id].Source} has a \"{top.id}\" already, which counts.";

            if (top.type != "include" && !CanvasData.IsName(top.id))
                yield return $"{top.Source}: without a name nothing can bring this on the stage.";

            // A lambda cannot yield, so the callback of ForEach gathers its findings in this list
            // and they are yielded afterwards.
            List<string> mistakes = [];
            // Taken once for the whole top node, because a variants node looks up its own name in
            // it to learn which parts it can show.
            OrderedDictionary<string, List<string>> parts = top.GetVars();
            // The place is put in front here, so the private overload returns bare sentences. What
            // FigureCheck finds is passed on as it comes.
            top.ForEach(node => mistakes.AddRange(FindMistakes(node, parts, files).Select(mistake => $"{node.Source}: {mistake}")));
            foreach (string mistake in mistakes.Concat(figures.FindMistakes(top)))
                yield return mistake;
        }
    }

    /// <summary>Has the stage read an animation before it plays, so that the log tells now what is wrong with it.</summary>
    public static void ReadCurves(string file) => CanvasManager.GetAnimation(file);

    private static IEnumerable<string> FindMistakes(CanvasData.Node node, OrderedDictionary<string, List<string>> parts, FileList files)
    {
        // An attribute that was left out is null here. Null and empty paths are both dropped
        // below, so only a path that was really written can be reported as missing.
        string?[] paths = node switch
        {
            CanvasData.Image image => [image.path],
            CanvasData.Animation animation => [animation.path],
            CanvasData.Breath breath => [breath.heightmap],
            _ => [],
        };
        foreach (string missing in paths.OfType<string>().Where(name => name.Length > 0 && !files.Has(name)))
            yield return files.Miss(missing);

        if (node is CanvasData.Image { path: { } picture } && files.FindPictureMistake(picture) is { } reason)
            yield return $"\"{picture}\" {reason}";

        // A missing file has been reported above, so only one that is there gets read.
        if (node is CanvasData.Animation { path: { } curves } && files.Has(curves))
            ReadCurves(curves);

        if (node is CanvasData.Text sign && ChapterCheck.FindLetterMistake(sign.text) is { } letter)
            yield return letter;

        // The first arm that matches wins, so the order of the arms in ExplainIdle decides which
        // reason is told when several apply.
        if (ExplainIdle(node) is { } idle)
            yield return idle;

        // A colour written as r="255" ends here. However many channels are too high, the node gets
        // one sentence, and values below 0 are not looked at.
        if (node is CanvasData.Image { r: > 1 } or CanvasData.Image { g: > 1 } or CanvasData.Image { b: > 1 } or CanvasData.Image { a: > 1 }
            or CanvasData.Text { r: > 1 } or CanvasData.Text { g: > 1 } or CanvasData.Text { b: > 1 } or CanvasData.Text { a: > 1 })
            yield return "r, g, b and a go from 0 to 1.";

        // In "0.5;0,3" the piece "0,3" is named because of its comma. Only the first piece that
        // fails is considered, and an empty one, as behind a closing semicolon, gives no message.
        if (node is CanvasData.Sequence { times: { } times } && Array.Find(times.Split(';'), time => time.Contains(',') || !NodeField.TryNumber(time, out _)) is { Length: > 0 } wrong)
            yield return $"\"{wrong}\" is no number of seconds.";

        if (node is CanvasData.Variants && node.Children.Exists(child => !CanvasData.IsName(child.name)))
            yield return "what has no name in variants never shows.";

        // Leaves when there is no default, when no parts are known under this name, or when the
        // default is one of the parts or a word for nothing. Below, "first" is therefore a word
        // that matches none of them.
        if (node is not CanvasData.Variants { @default: { Length: > 0 } first } || parts.GetValueOrDefault(node.name) is not { } names
            || names.Contains(first) || Vocabulary.Nothing.Contains(first))
            yield break;

        // A single one is there or not, and any other word says that it is not.
        string hint = Suggestion.For(first, names);
        // With the parts "open" and "ajar", a default of "shut" is always reported. With "open"
        // alone it is reported only if Suggestion finds a similar name.
        if (names.Count > 1 || hint.Length > 0)
            yield return $"\"{node.name}\" has no \"{first}\" to begin with.{hint}";
    }

    /// <summary>Why an element does nothing of what it is for.</summary>
    private static string? ExplainIdle(CanvasData.Node node) => node switch
    {
        CanvasData.Image { w: 0 } or CanvasData.Image { h: 0 } => "without w and h nobody sees this.",
        CanvasData.Sequence { times: { } times } when Array.TrueForAll(FrameSequence.ReadDurations(times), time => time >= Parameter.LongTime * 1000) =>
            $"times counts seconds, and \"{times}\" are very long.",
        CanvasData.Sequence { times: null } => "a sequence shows nothing without times, the seconds for each of its parts.",
        CanvasData.Sequence { times: { } times, Children.Count: > 1 and var parts } when FrameSequence.ReadDurations(times).Length is var count && count < parts =>
            count == 1 ? "with a single time a sequence shows all its parts at once." : $"the sequence has {parts} parts, but times for {count}, so the others never show.",
        CanvasData.Scroll { speedx: >= FastScroll or <= -FastScroll } or CanvasData.Scroll { speedy: >= FastScroll or <= -FastScroll } =>
            "a scroll counts whole pictures a second, and this one is a blur.",
        CanvasData.Animation { path: null } or CanvasData.Animation { Children: [] } => "an animation moves what stands inside it, along the curves of its path.",
        CanvasData.Scroll when !node.Children.Exists(child => child is CanvasData.Image) => "only images right inside a scroll drift, and it has none.",
        CanvasData.Scroll { speedx: 0, speedy: 0, perspx: 0, perspy: 0, scalex: 1, scaley: 1 } => "a scroll stands still without speedx or speedy.",
        CanvasData.CameraAlpha fade when fade.scaleTo <= fade.scaleFrom => "nothing fades here, for scaleTo is no more than scaleFrom.",
        CanvasData.Breath breath when breath.heightmap is null || !HasWeight(breath) => "nothing breathes without a heightmap and a weight, such as weightRY.",
        CanvasData.Anchor anchor when anchor.AspectDataList.Any(entry => entry.Aspect.X == 0 != (entry.Aspect.Y == 0)) => "the shape of a screen has a w and an h, as in aspect0_w=\"9\" aspect0_h=\"16\".",
        _ => null,
    };

    /// <summary>
    /// Source up to its first colon, so "a.xml:12" and "a.xml:40" count as the same file.
    /// </summary>
    private static string FileOf(CanvasData.Node node) => node.Source.Split(':')[0];

    /// <summary>
    /// A single weight other than 0 is enough, and a negative one counts too.
    /// </summary>
    private static bool HasWeight(CanvasData.Breath breath) =>
        new[] { breath.weightRX, breath.weightRY, breath.weightGX, breath.weightGY, breath.weightBX, breath.weightBY, breath.weightAX, breath.weightAY }.Any(weight => weight != 0);
}
