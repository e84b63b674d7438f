using System.Text;
using System.Text.RegularExpressions;
using Velmora.Core.Configuration;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.UI.Title;

namespace Velmora.Tests.Stories;

/// <summary>What an author meets who follows the page "Your first story" to the letter, or not quite.</summary>
public sealed partial class FirstStoryTests : PlayTest
{
    private const string Script = "script.txt";

    public FirstStoryTests()
    {
        MVPConfigAsset.ChosenStory = "my.first.story";
        string page = File.ReadAllText(Path.Combine(Resources.Folder, "../docs/your-first-story.md")).ReplaceLineEndings("\n");
        foreach (Match file in FileOnPage().Matches(page))
            Files[file.Groups["name"].Value] = Encoding.UTF8.GetBytes(file.Groups["text"].Value);
    }

    [Fact]
    public void The_story_of_the_page_plays_to_its_end()
    {
        WriteFiles();
        OpenTitle();
        Steps(10);
        Assert.Equal("A Robot on the Beach", Scenes.Find<StoryCover>()!.Title!.Text);
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Contains("Bit: Hello!"));

        Assert.DoesNotContain(Logged, message => Files.Keys.Any(message.Contains));
    }

    [Fact]
    public void The_title_page_offers_the_languages_of_the_game_without_a_server()
    {
        string manifest = Encoding.UTF8.GetString(Files["manifest.xml"]);
        Files["ja/manifest.xml"] = Encoding.UTF8.GetBytes(manifest.Replace("A Robot on the Beach", "浜辺のロボット"));
        WriteFiles();
        OpenTitle();
        Reader.ChangeLanguage("日本語");
        Reader.WaitUntil(() => Scenes.Find<StoryCover>()?.Title?.Text == "浜辺のロボット");

        GameLoop.Start(Backend, Time);
        Make<UserDataManager>();
        Assert.Equal("ja", MasterDataManager.LanguageCode);
    }

    [Fact]
    public void Each_of_many_typing_errors_is_told_with_its_line()
    {
        (string Line, string Told)[] lines =
        [
            ("backgroud(beach)", "There is no command \"backgroud\". Did you mean 'background'?"),
            ("background(beech)", "The stage has no \"beech\". Did you mean 'beach'?"),
            ("background(beach)", ""),
            ("@bitt enter", "The stage has no \"bitt\". Did you mean 'bit'?"),
            ("@bit entr(posID:middle)", "A character cannot \"entr\". Did you mean 'enter'?"),
            ("@bit enter(posID:midle)", "The stage has no \"midle\". Did you mean 'middle'?"),
            ("@bit enter(posId:middle)", "\"bit\" has no posId, so it cannot be \"middle\". Did you mean 'posID'?"),
            ("@bit enter(expression:gald, posID:middle)", "\"bit\" has no expression \"gald\". Did you mean 'glad'?"),
            ("@bit change_expression(happy)", "\"bit\" has no expression \"happy\"."),
            ("bgm(sound/tide.ogg)", "The story has no file \"sound/tide.ogg\"."),
            ("camera_move(0, l20)", "\"l20\" is no number."),
            ("camera_move(x:0, z:20)", "\"camera_move\" does not take \"z:20\"."),
            ("camera_effect(background, grey)", "\"grey\" is not one of normal, gray, sepia. Did you mean 'gray'?"),
            ("canvas_remove(boat)", "The script puts nothing on the stage that is called \"boat\"."),
            ("hide_text(yes)", "\"yes\" is neither true nor false."),
            ("wait(1e30)", "a \"wait\" without a number does not wait"),
            ("The tide went out.", "There is no command \"The tide went out.\". A line of text begins with its speaker in brackets, or with empty ones."),
            ("(bti) Hello?", "The story's list of speakers, the file \"canvas\", has no \"bti\". Did you mean 'bit'?"),
            ("(bit)(@bit)(left) Hello?", "a character and a side in brackets want their text in a block; here they are printed"),
            ("set_expression(met = )", "\"met = \" sets no flag."),
            ("if(exp:(met==1)", "\"(met==1\" is no condition, so it never holds."),
            ("set_expression(CFLG_ending = 4)", "my.first.story.json has no ending 4, so the story ends with the first one."),
            ("choice", ""),
            ("{", ""),
            ("Swim @asset(img/sea.png)", "The story has no file \"img/sea.png\"."),
            ("Dive @if(pearl)", "my.first.story.json has no product \"pearl\", so it costs nothing."),
            ("Wait @cnd(mett==1)", "Nothing in the story sets \"mett\", so it is always 0. Did you mean 'met'?"),
            ("}", ""),
            ("() The end.", ""),
        ];
        Files[Script] = Encoding.UTF8.GetBytes(string.Join('\n', lines.Select(line => line.Line)));
        WriteFiles();
        OpenTitle();
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Contains(": The end."));

        string[] expected = [.. lines.Index().Where(line => line.Item.Told.Length > 0).Select(line => $"{Script}:{line.Index + 1}: {line.Item.Told}")];
        Assert.Equal(expected, Logged.Where(message => message.StartsWith(Script, StringComparison.Ordinal)).OrderBy(NumberOf));

        static int NumberOf(string message) => int.Parse(message.Split(':')[1]);
    }

    [Theory]
    [InlineData("<image x=", "<imgae x=", "stage.xml:6: <imgae> has no \"w\".")]
    [InlineData("size=\"90\"", "seize=\"90\"", "stage.xml:13: <text> has no \"seize\". Did you mean 'size'?")]
    [InlineData("layer=\"back\"", "layer=\"bakc\"", "stage.xml:5: the stage has no layer \"bakc\" for \"beach\".")]
    [InlineData("<image w=", "<image path=\"bit.png\" w=", "stage.xml:11: the story has no file \"bit.png\".")]
    public void A_typing_error_in_the_stage_is_told_too(string right, string wrong, string told)
    {
        Files["stage.xml"] = Encoding.UTF8.GetBytes(Encoding.UTF8.GetString(Files["stage.xml"]).Replace(right, wrong));
        WriteFiles();
        OpenTitle();
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Contains("Bit: Hello!"));

        Assert.Contains(told, Logged);
    }

    [Fact]
    public void Mistakes_that_keep_a_script_from_playing_do_not_hide_the_others()
    {
        Files[Script] = "timing_QTE(pointInterval:fast)\n(bit Hello?\nbackgroud(beach)\n"u8.ToArray();
        WriteFiles();
        OpenTitle();
        Reader.Press("Begin");
        Reader.Press("ok");

        Assert.All([1, 2, 3], line => Assert.Contains(Logged, message => message.Contains($"{Script}:{line}: ")));
    }

    /// <summary>A file's name at the start of a line, and its text below it.</summary>
    [GeneratedRegex(@"^`(?<name>[\w.]+)`[^\n]*\n\n```\w*\n(?<text>.*?)```", RegexOptions.Multiline | RegexOptions.Singleline)]
    private static partial Regex FileOnPage();
}
