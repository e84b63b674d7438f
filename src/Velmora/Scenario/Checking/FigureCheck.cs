/*
 * Checks the figures of joints on a stage against their skeleton, atlas and picture files, and
 * words each mismatch as a sentence for the author. FindMistakes walks a node in order and sends
 * each figure, and each node that dresses figures, to its own Check; both end in CheckLook, which
 * compares tags with slots and picture names. The skeletons behind these checks and MotionsOf come
 * through Read and ReadFile, which share one cache per instance. What is missing or cannot be read
 * ends a check early instead of throwing off the later ones.
 */
using Velmora.Core.Util.Files;
using Velmora.Data.Resources;
using Velmora.Engine.Templates;
using Velmora.Stage.Armatures;
using Velmora.Stage.Layout;

namespace Velmora.Scenario.Checking;

/// <summary>
/// Tells an author what a stage asks of its figures of joints and their files do not have: a misspelt look takes a face its eyes, a
/// misspelt motion lets a figure stand still.
/// </summary>
internal sealed class FigureCheck(CanvasData layout, FileList files)
{
    /// <summary>
    /// Keyed by the exact path. A null value means that loading gave nothing, and it is kept too,
    /// so a bad path is tried only once.
    /// </summary>
    private readonly Dictionary<string, SkeletonFile?> skeletons = new(StringComparer.Ordinal);

    /// <summary>The motions that some figure of a node knows.</summary>
    public IEnumerable<string> MotionsOf(CanvasData.Node node) =>
        FiguresIn(node).Select(Read).SelectMany(figure => figure?.animation ?? []).Select(motion => motion.name);

    /// <summary>Everything that is wrong with the figures of a node.</summary>
    public IEnumerable<string> FindMistakes(CanvasData.Node top)
    {
        List<string> mistakes = [];
        // Grows during the walk, so a dressing node is checked only against figures that the walk
        // reached before it.
        List<CanvasData.Armature> built = [];
        top.ForEach(node =>
        {
            IEnumerable<string> found = [];
            if (node is CanvasData.Armature figure)
            {
                built.Add(figure);
                found = Check(figure);
            }
            else if (node is CanvasData.ArmatureTags { tags: not null } dress)
            {
                found = Check(dress, built, top);
            }

            // The check of a figure is an iterator and does its work only here, as AddRange runs
            // through it.
            mistakes.AddRange(found.Select(mistake => $"{node.Source}: {mistake}"));
        });
        return mistakes;
    }

    private static List<CanvasData.Armature> FiguresIn(CanvasData.Node top)
    {
        List<CanvasData.Armature> figures = [];
        top.ForEach(node =>
        {
            if (node is CanvasData.Armature figure)
                figures.Add(figure);
        });
        return figures;
    }

    private IEnumerable<string> Check(CanvasData.Armature figure)
    {
        string path = figure.path ?? "";
        // Without an atlas path nothing further can be derived, so the wrong ending is the only
        // mistake told.
        if (figure.GetAtlasPath() is not { } atlas)
        {
            yield return $"the path of a figure ends in {CanvasData.Armature.SkeletonEnding}, and \"{path}\" does not."
                + Suggestion.For(path, files.Names.Where(name => name.EndsWith(CanvasData.Armature.SkeletonEnding, StringComparison.Ordinal)));
            yield break;
        }

        // Null, when no name could be read, is passed over; only a name that is present but empty
        // is reported.
        string? picture = JsonHelper.FromJson<AtlasFile>(ResourceProvider.LoadText(atlas))?.Picture;
        if (picture is "")
            yield return $"\"{atlas}\" names no picture.";

        // The picture lies in the folder of its atlas: "a/b/x.json" with "x.png" gives
        // "a/b/x.png". Without a slash, LastIndexOf gives -1, the slice is empty and the bare name
        // remains.
        string[] needed = [path, atlas, .. string.IsNullOrEmpty(picture) ? Array.Empty<string>() : [atlas[..(atlas.LastIndexOf('/') + 1)] + picture]];
        foreach (string missing in needed.Where(name => !files.Has(name)))
            yield return files.Miss(missing);

        if (ReadFile(path) is not { } file)
            yield break;

        // The file itself was read just above, so null here can only mean that no entry bears the
        // figure's name.
        if (Read(figure) is not { } known)
        {
            yield return $"\"{path}\" has no figure \"{figure.armature}\".{Suggestion.For(figure.armature ?? "", file.armature.Select(entry => entry.name))}";
            yield break;
        }

        string[] motions = [.. known.animation.Select(motion => motion.name)];
        if (figure.animation is { Length: > 0 } first && !motions.Contains(first))
            yield return $"the figure has no motion \"{first}\".{Suggestion.For(first, motions)}";

        foreach (string mistake in CheckLook(figure.slotTags ?? "", [known]))
            yield return mistake;
    }

    private IEnumerable<string> Check(CanvasData.ArmatureTags dress, List<CanvasData.Armature> built, CanvasData.Node top)
    {
        // An empty target means every figure built so far; otherwise the names must be equal.
        CanvasData.Armature[] dressed = [.. built.Where(IsMeant)];
        if (dressed.Length > 0)
            return CheckLook(dress.tags!, [.. dressed.Select(Read)]);

        // Looks through the whole node again to tell a figure that merely comes too late from one
        // that does not exist.
        List<CanvasData.Armature> all = FiguresIn(top);
        return all.Exists(IsMeant)
            ? ["this dresses only figures that stand before it."]
            : [$"\"{top.id}\" has no figure{(string.IsNullOrEmpty(dress.target) ? "" : $" \"{dress.target}\"")} to dress.{Suggestion.For(dress.target ?? "", all.Select(figure => figure.name))}"];

        bool IsMeant(CanvasData.Armature figure) => string.IsNullOrEmpty(dress.target) || figure.name == dress.target;
    }

    /// <summary>Of several figures that wear the same, each may lack some of it.</summary>
    private IEnumerable<string> CheckLook(string tags, SkeletonFile.ArmatureEntry?[] figures)
    {
        // What cannot be read may have anything.
        if (figures.Contains(null))
            yield break;

        foreach ((string key, List<string> words) in Armature.ReadTags(tags))
        {
            // A slot that only some other figure of the layout has is no misspelling, so it counts
            // as known. The picture list below is then empty, and nothing is reported for that
            // key.
            if (!SlotsOf(figures).Concat(SlotsOf(layout.Nodes.SelectMany(FiguresIn).Select(Read))).Any(IsDressed))
            {
                yield return key == Armature.UsualSlot
                    ? $"\"{tags}\" begins without a slot: looks are written as eyes:happy,mouth:smile."
                    : $"no slot of a figure begins with \"{key}\".{Suggestion.For(key, SlotsOf(figures))}";
                continue;
            }

            // Only the first skin of each figure is searched, and the pictures of all figures are
            // pooled: a word that one of them can show is not missing.
            string[] pictures =
            [
                .. from figure in figures
                   from slot in figure!.skin.FirstOrDefault()?.slot ?? []
                   where IsDressed(slot.name)
                   from display in slot.display
                   select display.name,
            ];
            // A word fits when it is part of a picture's name, with the same case: "happy" fits
            // "eyes_happy". Words in Vocabulary.Nothing need no picture.
            string[] missing = [.. words.Where(word => pictures.Length > 0 && !Array.Exists(pictures, name => name.Contains(word, StringComparison.Ordinal))).Except(Vocabulary.Nothing)];
            foreach (string word in missing)
            {
                // A wrong separator leaves two looks in one word, as in "happy;mouth:smile", so
                // the hint explains commas. Otherwise the word is compared with the pieces of the
                // picture names, "eyes" and "happy" rather than "eyes_happy".
                string hint = word.AsSpan().ContainsAny(";:=")
                    ? " Looks have commas between them, as in eyes:happy,mouth:smile."
                    : Suggestion.For(word, pictures.SelectMany(name => name.Split('_', '-', '/', '.', ' ')));

                // Of several words one is enough, and the others may be for another figure.
                if (missing.Length == words.Count || hint.Length > 0)
                    yield return $"no picture for \"{key}\" has \"{word}\" in its name.{hint}";
            }

            // A key is a prefix, so "eyes" covers both "eyes_left" and "eyes_right".
            bool IsDressed(string slot) => slot.StartsWith(key, StringComparison.Ordinal);
        }
    }

    /// <summary>
    /// Figures that could not be read add no slots here, which matters for those gathered from the
    /// whole layout.
    /// </summary>
    private static IEnumerable<string> SlotsOf(IEnumerable<SkeletonFile.ArmatureEntry?> figures) =>
        figures.SelectMany(figure => figure?.slot ?? []).Select(slot => slot.name);

    private SkeletonFile.ArmatureEntry? Read(CanvasData.Armature figure) =>
        ReadFile(figure.path ?? "")?.armature.Find(entry => entry.name == figure.armature);

    private SkeletonFile? ReadFile(string path)
    {
        // Asks for the key rather than for a value, since a stored null is an answer as well.
        if (!skeletons.TryGetValue(path, out SkeletonFile? file))
            skeletons[path] = file = ResourceProvider.LoadText(path) is { } text ? JsonHelper.FromJsonFile<SkeletonFile>(path, text) : null;

        return file;
    }
}
