using System.IO.Compression;
using System.Text;
using System.Xml.Linq;
using Velmora.Data.Resources;

namespace Velmora.Tests.Stories;

/// <summary>What the build makes of a folder of stories, and what it tells their authors.</summary>
public sealed class StoryPackerTests : IDisposable
{
    private const string Manifest = """
        <manifest name="Tide" package="NAME" version="1" lang="en">
          <engine version="1"/>
          <episodes>
            <episode id="1">
              <chapters>
                <chapter id="1" path="script.txt" canvas="stage.xml"/>
              </chapters>
            </episode>
          </episodes>
        </manifest>
        """;

    private readonly string folder = Directory.CreateTempSubdirectory("velmora-packer-").FullName;

    public void Dispose()
    {
        ResourceProvider.Provider = null;
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Stories_that_the_game_could_not_read_are_refused_with_file_and_line_and_the_others_are_packed()
    {
        (string Right, string Wrong, string Told)[] cases =
        [
            ("<manifest ", "<manifset ", "manifest.xml:10: The 'manifset' start tag"),
            ("\"Tide\"", "\"Salt & Sea\"", "manifest.xml:1: \"&\" is written \"&amp;\" here."),
            ("<manifest name=\"Tide\"", "<!-- Salt & sea --><manifest name=Tide", "manifest.xml:1: 'Tide' is an unexpected token."),
            ("manifest", "story", "manifest.xml:1: a manifest begins with <manifest>, not with <story>."),
            ("package=\"", "package=\"../", "manifest.xml:1: package cannot be \"../"),
            ("version=\"1\" lang", "version=\"1.1\" lang", "manifest.xml:1: version cannot be \"1.1\", but a whole number."),
            ("<engine version=\"1\"/>", "<engine version=\"1\"/><share path=\"sound\"/>", "manifest.xml:2: <share> has no \"path\". Did you mean 'paths'?"),
            ("<engine version=\"1\"/>", "<engine version=\"1\"/><share story=\"sound\" paths=\"scirpt.txt\"/>", "manifest.xml:2: there is no "),
            ("<engine version=\"1\"/>", "<engine version=\"1\"/><share story=\"sound\" paths=\"../sound.json\"/>", "manifest.xml:2: \"../sound.json\" is hidden or lies outside"),
            ("episodes>", "episode>", "manifest.xml:3: <manifest> has no <episode>. Did you mean 'episodes'?"),
            ("<chapter id=\"1\"", "<chapter id=\"one\"", "manifest.xml:6: id cannot be \"one\", but a whole number."),
            ("<chapter id=\"1\"", "<chapter id=\"1\" path=\"script.txt\" canvas=\"stage.xml\"/><chapter id=\"1\"", "manifest.xml:6: another <chapter> before this one has the same id."),
            ("script.txt", "Script.txt", "manifest.xml:6: the story has no file \"Script.txt\". Did you mean 'script.txt'?"),
            ("script.txt", ".script.txt", "manifest.xml:6: \".script.txt\" is hidden"),
        ];
        foreach ((int index, (string right, string wrong, _)) in cases.Index())
            WriteStory($"broken{index}", Manifest.Replace(right, wrong));

        Write("café/manifest.xml", Manifest.Replace("NAME", "cafe"));
        Write("café/stage.xml", "<canvas/>");
        Write("café/script.txt", Encoding.Latin1.GetBytes("() One.\n() Café."));
        WriteStory("sound", Manifest);
        Write("sound.json", "{}");
        WriteStory("twin", Manifest.Replace("NAME", "sound"));
        Write("bin/broken1.zip", "Packed when it was in order.");

        string[] told = StoryPacker.Pack(folder);
        foreach ((int index, (_, _, string mistake)) in cases.Index())
            Assert.Contains(told, line => line.Contains($"broken{index}/{mistake}"));

        Assert.Contains(told, line => line.Contains("café/script.txt:2: ") && line.Contains("UTF-8"));
        Assert.Contains(told, line => line.Contains("twin/manifest.xml:1: \"sound\" is the package of the folder sound as well."));
        Assert.Equal(["sound.zip"], Directory.GetFiles(Path.Combine(folder, "bin"), "*.zip").Select(file => Path.GetFileName(file)));
    }

    [Fact]
    public void A_copied_folder_takes_no_package_and_a_copied_data_file_no_number()
    {
        WriteStory("tide", Manifest);
        Write("tide.json", "\uFEFF{ \"id\": 1 }");
        Assert.Empty(StoryPacker.Pack(folder));

        // Both copies look older, and their names come first.
        WriteStory("moon", Manifest.Replace("NAME", "tide").Replace("Tide", "Moon"));
        File.SetLastWriteTimeUtc(Path.Combine(folder, "moon/script.txt"), DateTime.UnixEpoch);
        WriteStory("kite", Manifest);
        Write("kite.json", """
            {
              "endings": [{ "id": 1, "title": "Ebb" }],
              "id": 1 }
            """);
        Write("players.json", """
            {
              "start": { "rubys": 3 } }
            """);
        string[] expected =
        [
            "moon/manifest.xml:1: \"tide\" is the package of the folder tide as well. Give the copy another name.",
            "kite.json:3: \"id\": 1 is that of tide.json as well. Leave it out of the copy",
            "players.json:2: there is no \"rubys\" here. Did you mean 'rubies'?",
        ];
        AssertTold(expected, StoryPacker.Pack(folder));

        // Nor does it get the package while the original has a mistake, or afterwards.
        Write("kite/manifest.xml", Manifest.Replace("NAME", "sea").Replace("script.txt", "scirpt.txt"));
        Write("tide/manifest.xml", Manifest.Replace("</manifest>", ""));
        Assert.Contains(StoryPacker.Pack(folder), line => line.Contains("moon/manifest.xml:1: "));
        WriteStory("tide", Manifest);
        WriteStory("kite", Manifest);
        AssertTold(expected, StoryPacker.Pack(folder));
        using ZipArchive package = ZipFile.OpenRead(Path.Combine(folder, "bin/tide.zip"));
        using var packed = new StreamReader(package.GetEntry("manifest.xml")!.Open());
        Assert.Contains("Tide", packed.ReadToEnd());
    }

    [Fact]
    public void What_nobody_would_ever_read_is_told_and_the_story_is_packed()
    {
        Write("content/Languages/languages.json", """[{ "LanguageId": 1, "IsoName": "en", "Title": "" }, { "LanguageId": 2, "IsoName": "ja", "Title": "" }]""");
        WriteStory("stories/tide", Manifest.Replace("NAME", "tide").Replace("</manifest>", "<characters><character id=\"wren\"/>\n<character id=\"finn\"/></characters></manifest>"));
        Write("stories/tide.json", """{ "players": 2, }""");
        Write("stories/tied.json", "{}");
        Write("stories/tide/jp/texts.txt", "Tide\n    潮\n");
        WriteStory("stories/wave", Manifest.Replace("NAME", "wave"));
        Write("stories/wave/ja/text.txt", "Tide\n    潮\n");
        WriteStory("stories/rain", Manifest.Replace("NAME", "rain"));
        Write("stories/rain/ja/texts.txt", "Rain\n    雨\n(bit) Hello?\n    (bit) もしもし？\n(Silence)\n    (Silence)\n");
        Write("stories/rain/ja/stage/sing.png", PlayableStory.Dot);
        Write("stories/rain/stage/sign.png", PlayableStory.Dot);
        Write("stories/rain/ja/notes.txt", "");
        Write("stories/rain/title.jpg", PlayableStory.Dot);
        Write("stories/rain/ending/1.png", PlayableStory.Dot);
        Write("stories/rain/canvas", "<canvas><character name=\"bit\" nickname=\"Bit\"/></canvas>");
        WriteStory("stories/lone", Manifest.Replace("NAME", "lone"));
        Write("stories/lone.json", """{ "players": 2 }""");
        Write("stories/lone/img/page.png", "<html>");
        Write("stories/lone/sound/tide.ogg", "OggS\0 OpusHead");
        Write("stories/players.json", """
            { "constants": {
              "max_name_sise": "12" } }
            """);
        Write("stories/wave.json", """
            { "products": [
              { "key": "map", "price": 2 }] }
            """);
        Write("stories/rain.json", """{ "endings": [{ "id": 1, "title": "Sunshine", "detail": "ENDING_DETAIL" }] }""");

        // Two read these together, if only their data files were where the game looks for them.
        WriteStory("stories/pair", Manifest.Replace("NAME", "pair"));
        Write("stories/pair/script.txt", "() One.\nwait_sync\n");
        WriteStory("stories/duet", Manifest.Replace("NAME", "duet"));
        Write("stories/duet/duet.json", """{ "players": 2 }""");
        string[] expected =
        [
            "tide/manifest.xml:10: there is no figures/wren/style_0.png, so neither",
            "tide/manifest.xml:11: there is no figures/finn/style_0.png, so neither",
            "tide/manifest.xml:11: each figure wants an avatarIndex of its own",
            "tide/jp: the game has no language \"jp\"",
            "wave/ja: without a file texts.txt nobody reads the story in this language.",
            "players.json:2: the game asks for no \"max_name_sise\". Did you mean 'max_name_size'?",
            "wave.json:2: there is no \"price\" here. What can stand here is key, episode, chapter, rubies, tickets.",
            "rain/ja/texts.txt:4: the speaker stands only in the line above: here the brackets are printed.",
            "rain/ja/stage/sing.png: this replaces nothing, for the story has no stage/sing.png. Did you mean 'stage/sign.png'?",
            "rain/title.jpg: the game looks for title.png, so nobody sees this.",
            "rain/ending/1.png: the game looks for endings/1.png, so nobody sees this.",
            "rain/ja/texts.txt: there is no translation of \"Tide\".",
            "rain/ja/texts.txt: there is no translation of \"Bit\".",
            "rain/ja/texts.txt: there is no translation of \"Sunshine\".",
            "lone/manifest.xml:1: two players read this story, and each needs a figure",
            "lone/img/page.png: this is no picture",
            "lone/sound/tide.ogg: this is a sound of the kind Opus",
            "pair/manifest.xml:1: this is written for two players, but one plays it alone. For two, ",
            "duet/duet.json: nobody reads a data file here.",
            "tied.json: no story has the package name \"tied\", so nobody reads this. Did you mean 'tide'?",
        ];
        AssertTold(expected, StoryPacker.Pack(Path.Combine(folder, "stories")));
        Assert.Equal(6, Directory.GetFiles(Path.Combine(folder, "stories/bin"), "*.zip").Length);
    }

    /// <summary>Alone, figures need no places, and only what the story uses as a text has to be one.</summary>
    [Fact]
    public void A_sound_story_of_an_unusual_form_is_packed_without_a_word()
    {
        const string Figures = "<characters><character id=\"wren\"/><character id=\"finn\" avatarIndex=\"1\"/><character id=\"bit\"/></characters></manifest>";
        string plain = Manifest.Replace("\"Tide\"", "\"High\\ntide\"");
        WriteStory("tide", plain.Replace("script.txt", "script.tale").Replace("</manifest>", Figures));
        Write("tide/script.tale", "([name:wren]) Hello?");
        Write("tide/lips/hello", [0xFF, 0x80, 0, 0, 1, 0, 0, 0]);
        Write("tide/notes.txt", Encoding.Latin1.GetBytes("Café?"));

        // These belong to git, macOS, Windows and two editors, one of which keeps whole stories.
        Write("tide/.git/objects/8a", "An older draft.");
        Write("tide/chara/._kay.png", "");
        Write("tide/chara/Thumbs.db", "");
        Write("tide/ja/texts.txt~", "");
        WriteStory("tide/.history/monday", Manifest);

        // In another language the stage has a figure and a part of its own.
        Write("tide/stage/place.xml", "<canvas/>");
        Write("tide/chara/kay_tex.json", "{}");
        Write("tide/ja/texts.txt", "High\\ntide\n    潮\n");
        Write("tide/ja/stage/place.xml", "<canvas><include path=\"places.xml\"/><dragonbones path=\"chara/kai_ske.json\"/></canvas>");
        Write("tide/ja/stage/places.xml", "<canvas/>");
        Write("tide/ja/chara/kai_tex.json", "{}");

        // Another story takes all of that over but for the stage.
        WriteStory("rain", plain.Replace("<engine version=\"1\"/>", "<engine version=\"1\"/><share story=\"tide\" paths=\"ja\"/>"));

        Assert.Empty(StoryPacker.Pack(folder));
        using ZipArchive package = ZipFile.OpenRead(Path.Combine(folder, "bin/tide.zip"));
        using var packed = new StreamReader(package.GetEntry("manifest.xml")!.Open());
        string manifest = packed.ReadToEnd();
        Assert.DoesNotContain("saysName", manifest);
        Assert.Equal("High\ntide", XElement.Parse(manifest).Attribute("name")!.Value);
        Assert.Equal(
            ["chara/kay_tex.json", "lips/hello", "notes.txt", "script.tale", "script.txt", "stage.xml", "stage/place.xml"],
            package.Entries.Select(entry => entry.FullName).Where(name => name != "manifest.xml" && !name.StartsWith("ja/", StringComparison.Ordinal)));
        Assert.DoesNotContain(package.Entries, entry => entry.FullName.EndsWith('~'));
    }

    [Fact]
    public void Two_games_that_start_at_once_pack_the_stories_one_after_the_other()
    {
        WriteStory("tide", Manifest);
        Write("tide/tide.bin", new byte[10_000_000]);
        Parallel.For(0, 3, _ => Assert.Empty(StoryPacker.Pack(folder)));
        Assert.True(File.Exists(Path.Combine(folder, "bin/tide.zip")));
    }

    [Fact]
    public void Mistakes_are_told_with_the_place_of_the_file_also_after_the_game_has_moved()
    {
        WriteStory("old/stories/tide", Manifest.Replace("NAME", "tide").Replace("lang", "long"));
        string told = Assert.Single(StoryPacker.Pack(Path.Combine(folder, "old/stories")));
        Assert.StartsWith("stories/tide/manifest.xml:1: ", told);

        Directory.Move(Path.Combine(folder, "old"), Path.Combine(folder, "new"));
        Assert.Equal(told, Assert.Single(StoryPacker.Pack(Path.Combine(folder, "new/stories"))));
    }

    [Fact]
    public void Stories_are_packed_anew_when_one_has_changed_or_is_gone()
    {
        WriteStory("tide", Manifest);
        WriteStory("rain", Manifest);
        string package = Path.Combine(folder, "bin", "tide.zip");
        StoryPacker.Pack(folder);
        DateTime first = File.GetLastWriteTimeUtc(package);
        StoryPacker.Pack(folder);
        Assert.Equal(first, File.GetLastWriteTimeUtc(package));

        Write("tide/script.txt", "() Two.");
        StoryPacker.Pack(folder);
        Assert.NotEqual(first, File.GetLastWriteTimeUtc(package));

        Directory.Delete(Path.Combine(folder, "rain"), recursive: true);
        StoryPacker.Pack(folder);
        Assert.Equal([package], Directory.GetFiles(Path.Combine(folder, "bin"), "*.zip"));
    }

    private static void AssertTold(string[] expected, string[] told)
    {
        Assert.All(expected, mistake => Assert.Contains(told, line => line.Contains(mistake)));
        Assert.Equal("", string.Join('\n', told.Where(line => !expected.Any(line.Contains))));
    }

    private void WriteStory(string name, string manifest)
    {
        Write($"{name}/manifest.xml", manifest.Replace("NAME", name));
        Write($"{name}/stage.xml", "<canvas/>");
        Write($"{name}/script.txt", "() One.");
    }

    private void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));

    private void Write(string path, byte[] bytes)
    {
        string file = Path.Combine(folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, bytes);
    }
}
