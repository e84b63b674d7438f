/*
 * Goes through templates, scenes, animations, languages, documents, sources and stories on disk
 * and reports what cannot be built, found or drawn. FindFiles turns files into resource paths,
 * Check collects the messages of failed builds, and two patterns pick keys out of the sources and
 * examples out of the documents. The folders docs, src and stories are looked for beside the
 * resource folder, so the tests need the layout of the repository.
 */
using System.Reflection;
using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;
using Velmora.Data.Master.Languages;
using Velmora.Engine.Animation;
using Velmora.Engine.Templates;
using Velmora.Engine.Tests;
using Velmora.Engine.Text;
using Velmora.Engine.UI;

namespace Velmora.Tests;

/// <summary>Reads everything that the game is authored in, so that a wrong word is found before a player finds it.</summary>
public sealed partial class ContentTests : EngineTest
{
    [Fact]
    public void Every_template_scene_and_animation_can_be_built()
    {
        // Templates know the components of loaded assemblies.
        Assembly.Load("Velmora");

        // All three folders are checked before the assertion, so one run lists every mistake.
        // Reading Prototype is what builds a template. Scenes are built by a name without the
        // leading folder: "Scenes/a/b" becomes "a/b".
        string[] mistakes =
        [
            .. Check("Prefabs", path => _ = Resources.Load<Template>(path)!.Prototype),
            .. Check("Scenes", path => SceneFiles.Build(path["Scenes/".Length..])),
            .. Check("Animations", path => Resources.Load<AnimatorStates>(path)),
        ];
        Assert.True(mistakes.Length == 0, string.Join("\n", mistakes));
    }

    [Fact]
    public void Every_example_of_a_template_in_the_documents_can_be_built()
    {
        Assembly.Load("Velmora");
        // The parent of the resource folder comes from its path, which must not end in a
        // separator. Line ends are made uniform because the pattern wants a bare line feed after
        // the opening fence.
        string documents = Path.Combine(Path.GetDirectoryName(Resources.Folder)!, "docs");
        (string Page, string Text)[] examples = [.. Directory.GetFiles(documents, "*.md")
            .SelectMany(page => ExampleOfTemplate().Matches(File.ReadAllText(page).ReplaceLineEndings("\n")), (page, example) => (page, example.Groups[1].Value))];
        // Assert.All passes on an empty list, so without this line a moved folder or a changed
        // pattern would go unnoticed.
        Assert.NotEmpty(examples);
        Assert.All(examples, example => _ = Template.Parse(example.Text, Path.GetFileName(example.Page)).Prototype);
    }

    [Fact]
    public void Every_language_has_every_text_that_templates_show()
    {
        Assembly.Load("Velmora");
        Dictionary<string, string>[] languages = [.. OwnTexts.Languages
            .Select(language => Resources.Load<Dictionary<string, string>>($"Languages/{language.IsoName}")!)];
        // Labels hold either a key or plain text. Two or more capitals, digits and underscores
        // count as a key, so "MENU_OK" is looked up and "Ok" or "X" is not, while a label of "10"
        // needs a text of its own. Inactive labels count too.
        string[] shown = [.. FindFiles("Prefabs")
            .SelectMany(path => Resources.Load<Template>(path)!.Prototype.GetComponentsBelow<Label>(includeInactive: true))
            .Select(label => label.Text)
            .Where(text => text.Length > 1 && text.All(letter => char.IsAsciiLetterUpper(letter) || char.IsAsciiDigit(letter) || letter == '_'))];
        // Keys of all languages are put together with those on labels, so a key that only one
        // language has fails the others.
        string[] all = [.. languages.SelectMany(texts => texts.Keys).Concat(shown).Distinct()];

        Assert.NotEmpty(shown);
        Assert.All(languages, texts => Assert.Empty(all.Except(texts.Keys)));
    }

    [Fact]
    public void Every_text_that_the_game_asks_for_by_name_exists_once()
    {
        string sources = Path.Combine(Path.GetDirectoryName(Resources.Folder)!, "src", "Velmora");
        // Build output below obj is left out, so that only written sources are searched.
        string[] asked = [.. Directory.GetFiles(sources, "*.cs", SearchOption.AllDirectories)
            .Where(file => !file.Contains($"{Path.DirectorySeparatorChar}obj{Path.DirectorySeparatorChar}"))
            .SelectMany(file => AskedText().Matches(File.ReadAllText(file)))
            .Select(match => match.Groups[1].Value)
            .Distinct()];

        Assert.NotEmpty(asked);
        Assert.All(OwnTexts.Languages, language =>
        {
            using JsonDocument texts = JsonDocument.Parse(File.ReadAllText(Path.Combine(Resources.Folder, "Languages", language.IsoName + ".json")));
            // Read as a document because a dictionary would merge keys that occur twice, and the
            // next check would have nothing to find.
            string[] keys = [.. texts.RootElement.EnumerateObject().Select(text => text.Name)];
            Assert.Equal(keys.Distinct(), keys);
            Assert.Empty(asked.Except(keys));
        });
    }

    [Fact]
    public void The_letters_of_all_stories_can_be_drawn()
    {
        string stories = Path.Combine(Path.GetDirectoryName(Resources.Folder)!, "stories");
        string texts = string.Concat(Directory.GetFiles(stories, "*.txt", SearchOption.AllDirectories).Select(File.ReadAllText));

        // Runes are whole characters even where a string needs two chars for them. Control
        // characters such as line ends need no glyph. The rest is joined, so that a failure shows
        // the missing letters.
        string missing = string.Concat(texts.EnumerateRunes().Distinct()
            .Where(letter => !Rune.IsControl(letter) && !FontFamily.Default.Face(FontWeight.Regular).Has(letter)));
        Assert.Equal("", missing);
    }

    /// <summary>
    /// Finds a key only where a plain literal is the whole first argument, followed by a comma or
    /// the closing bracket. Keys that are put together or interpolated are not found and so not
    /// checked.
    /// </summary>
    [GeneratedRegex("""(?:I18N|Tell)\(\s*"([^"]+)"[,)]""")]
    private static partial Regex AskedText();

    /// <summary>What stories are made of has small letters: a manifest, a canvas.</summary>
    [GeneratedRegex("""```xml\n(<(?!Styles|States|ArrayOf)[A-Z].*?)```""", RegexOptions.Singleline)]
    private static partial Regex ExampleOfTemplate();

    /// <summary>
    /// Record.Exception gives null for a build that succeeds, and OfType drops those.
    /// </summary>
    private static IEnumerable<string> Check(string folder, Action<string> build) => FindFiles(folder)
        .Select(path => Record.Exception(() => build(path)))
        .OfType<Exception>()
        .Select(exception => exception.Message);

    private static IEnumerable<string> FindFiles(string folder)
    {
        string full = Path.Combine(Resources.Folder, folder);
        // GetFiles would throw for a missing folder, which here simply counts as having no files.
        if (!Directory.Exists(full))
            return [];

        // Resource paths are relative, without extension and with forward slashes on every system:
        // "Prefabs\a\b.xml" becomes "Prefabs/a/b".
        return Directory.GetFiles(full, "*.xml", SearchOption.AllDirectories)
            .Select(file => Path.ChangeExtension(Path.GetRelativePath(Resources.Folder, file), null).Replace('\\', '/'));
    }
}
