/*
 * Checks how Resources.Load turns a path without extension into an object of the type asked for.
 * Some tests read the game's own content, others fill a ContentFolder first. A path that names
 * nothing gives null, while content that does not fit the type throws InvalidDataException. What
 * is still held is given out again as the same object.
 */
using System.Numerics;
using Velmora.Engine.Content;
using Velmora.Engine.Drawing;
using Velmora.Engine.Sound;
using Velmora.Engine.Templates;

namespace Velmora.Engine.Tests;

public sealed class ResourcesTests : EngineTest
{
    [Fact]
    public void The_game_s_own_pictures_keep_their_edges_and_their_measure()
    {
        Sprite sprite = Resources.Load<Sprite>("Shapes/Round30")!;
        Assert.Equal("Round30", sprite.Name);
        // The measure is in units, pixels divided by PixelsPerUnit, and has to come to 62 by 62.
        Assert.Equal(new Vector2(62), sprite.Area.Size / sprite.PixelsPerUnit);
        Assert.Equal(90, sprite.Border.Left);
        Assert.Same(sprite, Resources.Load<Sprite>("Shapes/Round30"));
        // The sprite's path leaves out the folder Pictures, the texture's path names it, and both
        // lead to one texture.
        Assert.Same(sprite.Texture, Resources.Load<Texture>("Pictures/Shapes/Round30"));
    }

    [Fact]
    public void The_game_s_own_sounds_can_be_played()
    {
        foreach (string file in Directory.EnumerateFiles(Path.Combine(Resources.Folder, "Sounds"), "*.ogg", SearchOption.AllDirectories))
        {
            // A file Sounds/a/b.ogg is asked for as Sounds/a/b.
            string path = Path.ChangeExtension(Path.GetRelativePath(Resources.Folder, file), null);
            AudioClip clip = Resources.Load<AudioClip>(path)!;
            Assert.Equal(Path.GetFileName(path), clip.Name);
            Assert.True(clip.Length > 0);
        }

        // With no files the loop above would pass without a check; this line would not. It also
        // leaves out the folder Sounds.
        Assert.NotNull(Resources.Load<AudioClip>("Interface/Confirm"));
    }

    [Fact]
    public void A_path_that_names_nothing_gives_none_and_one_of_another_kind_is_an_error()
    {
        var content = new ContentFolder();
        content.Write("Individual/config.json", """{ "name": "harbour", "size": { "X": 3, "Y": 4 } }""");
        content.Write("Individual/broken.json", "{\n\"name\": 4 }");

        Assert.Equal(new Config { Name = "harbour", Size = new Vector2(3, 4) }, Resources.Load<Config>("Individual/config"));
        Assert.Null(Resources.Load<Config>("Individual/nothing"));
        // A path that leads out of the content folder gives null, like one that names nothing.
        Assert.Null(Resources.Load<string>("../secret"));
        Assert.Throws<InvalidDataException>(() => Resources.Load<Template>("Individual/config"));
        // The 4 stands where a text belongs, on the second line of the file, hence the 2 in the
        // message.
        Assert.StartsWith("Individual/broken.json:2: ", Assert.Throws<InvalidDataException>(() => Resources.Load<Config>("Individual/broken")).Message);
    }

    [Fact]
    public void A_folder_of_sources_with_the_same_name_is_not_taken_for_the_game_s_own()
    {
        string sources = Path.Combine(AppContext.BaseDirectory, "content");
        Directory.CreateDirectory(Path.Combine(sources, "obj"));
        string found = ContentRoot.Find();
        // The decoy goes before the assertion, so that a failure does not leave it to other tests.
        Directory.Delete(sources, recursive: true);
        Assert.Equal(Resources.Folder, found);
    }

    [Fact]
    public void Released_resources_live_on_while_somebody_holds_them()
    {
        var content = new ContentFolder();
        content.Write("a.txt", "held");
        string held = Resources.Load<string>("a")!;
        Resources.ReleaseUnused();
        GC.Collect();
        // This use of held keeps the object alive through the collection, so Resources has to find
        // that one and not load another.
        Assert.Same(held, Resources.Load<string>("a"));
    }

    /// <summary>
    /// As a record it is compared by its values, which the comparison with a loaded Config needs.
    /// </summary>
    private sealed record Config
    {
        public string Name { get; init; } = "";

        public Vector2 Size { get; init; }
    }
}
