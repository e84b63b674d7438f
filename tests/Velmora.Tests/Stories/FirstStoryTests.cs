using System.Buffers.Binary;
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
            ("fadeout", ""),
            ("() Good night.", "The \"fadeout\" in line 1 still covers this."),
            ("fadein", ""),
            ("backgroud(beach)", "There is no command \"backgroud\". Did you mean 'background'?"),
            ("background(beech)", "The stage has no \"beech\". Did you mean 'beach'?"),
            ("background(beach)", ""),
            ("@bit change_expression(glad)", "\"bit\" does not enter before this line."),
            ("@bitt enter", "The stage has no \"bitt\". Did you mean 'bit'?"),
            ("@bit entr(posID:middle)", "A character cannot \"entr\". Did you mean 'enter'?"),
            ("@bit enter(posID:midle)", "The stage has no \"midle\". Did you mean 'middle'?"),
            ("@bit enter(posId:middle)", "\"bit\" has no posId, so it cannot be \"middle\". Did you mean 'posID:middle'?"),
            ("@bit enter(expression:gald, posID:middle)", "\"bit\" has no expression \"gald\". Did you mean 'glad'?"),
            ("@bit change_expression(happy)", "\"bit\" has no expression \"happy\"."),
            ("@bit exit", ""),
            ("@bit change_expression(calm)", "\"bit\" has left in line 14."),
            ("@bit enter", ""),
            ("background_set_var(expression, glad)", "The \"background\" in line 18 forgets this: it belongs below."),
            ("background(bit)", ""),
            ("background_set_var(expresion, calm)", "No background of this chapter has a variable \"expresion\". Did you mean 'expression'?"),
            ("popup(title:Tide, content:In, not out)", "\"popup\" has two values for its title, and \"not out\" counts. A text with a comma wants quotes around it."),
            ("bgm(sound/tide.ogg)", "The story has no file \"sound/tide.ogg\"."),
            ("@bit animation(nod)", "\"bit\" has no motion \"nod\"."),
            ("@bit permanent_var(expresion, glad)", "\"bit\" has no expresion, so it cannot be \"glad\". Did you mean 'expression'?"),
            ("se(sound/tide.m4a)", "\"sound/tide.m4a\" is no sound of a kind that the game can play: ogg, mp3, wav or aiff."),
            ("camera_move(0, 0, 0)", "With a scale of 0 nobody sees anything: 1 is the usual size."),
            ("popup(Tide, content:\"In, not out\")", "Quotes stand around a whole argument, with its key: \"content:…\""),
            ("popup(Tide, It says: in)", "\"popup\" does not take \"It says: in\". A text with a colon wants a key of its own: \"content:It says: in\""),
            ("flash()", "\"flash()\" is cyan: without brackets it is white."),
            ("characters_animations(appear:rise)", "No figure has a motion \"rise\"."),
            ("bgm(sound/tide.ogg", "The bracket in \"bgm(sound/tide.ogg\" is never closed."),
            ("@bit enter posID:middle", "\"enter\" wants brackets: @bit enter(posID:middle)"),
            ("@bit expression(glad)", "A character cannot \"expression\". Did you mean 'change_expression'?"),
            ("camera_move(0, l20)", "\"l20\" is no number."),
            ("camera_move(x:0, z:20)", "\"camera_move\" does not take \"z:20\"."),
            ("camera_effect(background, grey)", "\"grey\" is not one of normal, gray, sepia. Did you mean 'gray'?"),
            ("canvas_add(ball)", "\"canvas_add\" does nothing without its type."),
            ("canvas_remove(boat)", "The script puts nothing on the stage that is called \"boat\"."),
            ("hide_text()", "\"hide_text()\" shows what is hidden, and nothing is: without brackets it hides."),
            ("hide_text(yes)", "\"yes\" is neither true nor false."),
            ("wait(1e30)", "a \"wait\" without a number does not wait"),
            ("The tide went out.", "There is no command \"The tide went out.\". A line of text begins with its speaker in brackets, or with empty ones."),
            ("background beach", "\"background\" wants brackets: background(beach)"),
            ("flash(255, 1, 1)", "\"255\" is no number from 0 to 1."),
            ("(bit): Hello?", "the colon behind the speaker is printed with the text"),
            ("(bit) Hello? @cnd(met==1)", "\"@cnd\" is printed here, for only options have one: a line that does not always show stands in an \"if\""),
            ("(bti) Hello?", "The story's list of speakers, the file \"canvas\", has no \"bti\". Did you mean 'bit'?"),
            ("(bit)(@bit)(left) Hello?", "a character and a side in brackets want their text in a block; here they are printed"),
            ("(bit)(@bit)(lfet)", ""),
            ("{", ""),
            ("(bit) Hello?", "\"(bit)\" is printed here, for this line has its speaker already.|A balloon cannot be \"lfet\". Did you mean 'left'?"),
            ("}", ""),
            ("set_expression(met = )", "\"met = \" sets no flag."),
            ("set_expression(met += 1)", "\"met += 1\" sets no flag."),
            ("set_expression(met = true)", "Nothing in the story sets \"true\", so it is always 0."),
            ("set_expression(Met = 1)", "Nothing in the story asks for \"Met\". Did you mean 'met'?"),
            ("wait(0,6)", "\"wait\" does not take \"6\". Numbers have a point: 0.6"),
            ("quake(1)", "A \"quake\" wants all three of its values, or none: seconds, v or h, and how far."),
            ("reset_expression(choise:true)", "\"reset_expression\" does not take \"choise:true\". Did you mean 'choice'?"),
            ("check_point(start)", ""),
            ("check_point(start)", "The chapter has a check point \"start\" before this one, which counts."),
            ("if(exp:met==1)", "a condition without a block decides nothing: the line below always runs"),
            ("if(exp:met==5&&met==6)", "In \"met==5&&met==6\" each comparison wants brackets of its own, as in (a==1)&&(b==1)."),
            ("{", ""),
            ("}", ""),
            ("else(exp:(met==1)", "\"(met==1\" is no condition, so it never holds."),
            ("{", ""),
            ("game_over(revert:strat)", "The chapter has no check point \"strat\". Did you mean 'start'?"),
            ("game_over(revet:start)", "\"game_over\" does not take \"revet:start\". Did you mean 'revert'?|Nobody comes here, for the game is over in line 67. Only a check point leads on."),
            ("check_point(tide)", ""),
            ("game_over(start)", "\"game_over\" does not take \"start\"."),
            ("check_point(ebb)", ""),
            ("barrage_QTE(targetcount:20)", "\"barrage_QTE\" does not take \"targetcount:20\". Did you mean 'targetCount'?|Without a targetCount the first tap wins a \"barrage_QTE\"."),
            ("barrage_QTE(targetCount:many)", "\"many\" is no whole number from 0 on.|Without a targetCount the first tap wins a \"barrage_QTE\"."),
            ("timing_QTE(pointinterval:2, successRange:50)", "\"timing_QTE\" does not take \"pointinterval:2\". Did you mean 'pointInterval'?"
                + "|Nobody can win a \"timing_QTE\" without its pointInterval and successRange."),
            ("wait(600)", "A \"wait\" counts seconds, and 600 are very long."),
            ("cryptograph(\"dial_lock_data:A,B\", \"dial_lock_code:A,B,A,B\", timelimit:20)", "\"cryptograph\" does not take \"timelimit:20\". Did you mean 'time_limit'?"),
            ("{", ""),
            ("cryptograph_hint(txt:A B A B)", "\"cryptograph_hint\" does not take \"txt:A B A B\". Did you mean 'text'?|a \"cryptograph_hint\" without \"text:\" and \"path:\" tells nothing"),
            ("}", ""),
            ("cryptograph(\"dial_lock_data:A,B\", \"dial_lock_code:A,B,A,B\", life_num:2)", ""),
            ("{", ""),
            ("cryptograph_back", "This shows the lock again also when it is lost: ask for SYS_CRYPTOGRAPH_TIME_IS_UP==0 in an \"if\" around it."),
            ("}", ""),
            ("}", ""),
            ("if(character:wern)", "The manifest has no character \"wern\". Did you mean 'wren'?"),
            ("{", ""),
            ("}", ""),
            ("() Hello, [name:wern]!", "The manifest has no character \"wern\". Did you mean 'wren'?"),
            ("() [note: nobody answers]", ""),
            ("() Hello, [name:wren!", "\"[name:wren\" is printed as it stands. A player's name is [name:ID], with the ID of the figure."),
            ("() Hello, [name]!", "\"[name]\" is printed as it stands. A player's name is [name:ID], with the ID of the figure."),
            ("set_expression(CFLG_ending = 4)", "my.first.story.json has no ending 4, so the story ends with the first one."),
            ("choice(timelimit:30, timeLimit=30, timeLimit:)", "\"choice\" does not take \"timelimit:30\". Did you mean 'timeLimit'?"
                + "|\"choice\" does not take \"timeLimit=30\". Did you mean 'timeLimit'?|\"timeLimit:\" has no value."),
            ("{", ""),
            ("(bit) I go.", "\"(bit) I go.\" is an option here. What happens behind one stands in a block below it."),
            ("Rest @if()", "\"@if()\" has no value"),
            ("Go {", "\"{\" belongs to the option here: a block begins with one on a line of its own"),
            ("Row @aset(img/oar.png)", "\"@aset\" is printed on the option, which does not know it. Did you mean '@asset'?"),
            ("Sail @cnd(met==1", "\"@cnd\" is printed on the option, for it wants brackets behind it"),
            ("Swim @asset(img/sea.png)", "The story has no file \"img/sea.png\"."),
            ("Dive @if(pearl)", "my.first.story.json has no product \"pearl\", so it costs nothing."),
            ("Dig @cnd((met==1)||(met==2))", "The condition of an option ends at its first \")\", here as \"(met==1\": set a flag in an \"if\" before the choice, and ask for that."),
            ("Wait @cnd(mett==1)", "Nothing in the story sets \"mett\", so it is always 0. Did you mean 'met'?"),
            ("}", ""),
            ("@bit enter(glad)", "\"bit\" has no style, so it cannot be \"glad\". Did you mean 'expression:glad'?"),
            ("@bit change_position(posID=middle)", "\"posID=middle\" is no number. Did you mean 'posID:middle'?"),
            ("@kay enter(glad)", "\"kay\" has no style \"glad\". Did you mean 'expression:glad'?"),
            ("(bit) Come closer!", "\"Come closer!\" is left out, for the lines of the block below are spoken in its place"),
            ("{", ""),
            ("Hello?", ""),
            ("}", ""),
            ("() The end.", ""),
            ("show_loading", ""),
            ("fadein", ""),
            ("wait_input", "The \"show_loading\" in line 113 still covers this."),
            ("choice", ""),
            ("{", ""),
            ("Wait 🎉", "The game's fonts have no \"🎉\", so players see an empty box there."),
            ("{", ""),
            ("show_loading", ""),
            ("}", ""),
            ("Leave", ""),
            ("}", ""),
            ("() The boat is late.", "The \"show_loading\" in line 120 still covers this."),
            ("popup(Tide, The 👩‍🚀 waves)", "The game's fonts have no \"👩‍🚀\", so players see an empty box there."),
            ("choice(type:objects, timeLimit:9)", "Things on the stage know neither \"timeLimit\" nor \"lifeNum\" nor \"saveSelection\"."),
            ("{", ""),
            ("bit @cnd(met==1)", "Everybody can touch \"bit\", for things on the stage know neither \"@cnd\" nor \"@if\": ask in an \"if\" in the block below."),
            ("}", ""),
            ("@kay enter(posID:bit.cal)", "\"bit\" has no part \"cal\". Did you mean 'calm'?"),
            ("camera_move(posID:beach.sun)", "The background goes by another name here: posID:background.sun"),
        ];
        Change(
            "stage.xml",
            "</canvas>",
            """
            <node name="kay" layer="front">
              <variants name="style" default="coat"><text name="coat" text="#" size="90"/></variants>
              <variants name="expression" default="glad"><text name="glad" text="^_^" size="90"/></variants>
            </node></canvas>
            """);
        Change("manifest.xml", "</manifest>", "<characters><character id=\"wren\"/></characters></manifest>");
        Files["sound/tide.m4a"] = "\0\0\0 ftypM4A "u8.ToArray();
        Files[Script] = Encoding.UTF8.GetBytes(string.Join('\n', lines.Select(line => line.Line)));
        WriteFiles();
        OpenTitle();
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Contains(": The end."));

        string[] expected = [.. from line in lines.Index()
             from told in line.Item.Told.Split('|', StringSplitOptions.RemoveEmptyEntries)
             select $"{Script}:{line.Index + 1}: {told}"];
        Assert.Equal(expected, Logged.Where(message => message.StartsWith(Script, StringComparison.Ordinal)).OrderBy(NumberOf));

        static int NumberOf(string message) => int.Parse(message.Split(':')[1]);
    }

    [Fact]
    public void Odd_but_sound_lines_pass_without_a_word()
    {
        Change("stage.xml", "</canvas>", "<node name=\"background\" layer=\"back\"><node name=\"bench\" x=\"300\"/></node></canvas>");
        Change("manifest.xml", "</manifest>", "<characters><character id=\"wren\"/></characters></manifest>");
        Files[Script] = """
            backgroud(beach)
            characters_animations(appear:, disappear:)
            background(bit)
            background_set_var(expression, glad)
            popup(Tide, "content:In, not out: see?")
            background(beach)
            camera_move(0, 0, 1, 120, ease:linear)
            camera_move(posID:background.calm)
            background(background)
            camera_move(posID:background.bench)
            canvas_add(bit, beach)
            canvas_remove(bit)
            quake(0.5, vertical, 0.3)
            set_expression(room_12 = 1)
            set_expression(room_21 = 1)
            if(exp:room_12==1)
            {
            () The tide came in.
            }
            choice
            {
            Wave @cnd(met==1)
            {
            @bit change_expression(none)
            }
            Call
            {
            @bit enter(posID:middle)
            camera_move(posID:bit.calm)
            set_expression(met = 1)
            choice_restart
            }
            }
            if(exp:met==1)
            {
            show_loading
            }
            if(exp:met==1)
            {
            hide_loading
            }
            if(character:wren)
            {
            () The end of the café, a️‍.
            }
            """u8.ToArray();
        WriteFiles();
        OpenTitle();
        Reader.Press("Begin");

        // All are told at once.
        StepUntil(() => Logged.Exists(message => message.Contains("backgroud")));
        Assert.Single(Logged, message => Files.Keys.Any(message.Contains));
    }

    [Theory]
    [InlineData("stage.xml", "<image x=", "<imgae x=", "stage.xml:6: <imgae> has no \"w\". Did you mean '<image>'?")]
    [InlineData("stage.xml", "size=\"90\"", "seize=\"90\"", "stage.xml:13: <text> has no \"seize\". Did you mean 'size'?")]
    [InlineData("stage.xml", "layer=\"back\"", "layer=\"bakc\"", "stage.xml:5: the stage has no layer \"bakc\" for \"beach\".")]
    [InlineData("stage.xml", "default=\"calm\"", "default=\"clam\"", "stage.xml:12: \"expression\" has no \"clam\" to begin with. Did you mean 'calm'?")]
    [InlineData("stage.xml", "</canvas>", "<node name=\"bit\"/></canvas>", "stage.xml:19: stage.xml:10 has a \"bit\" already, which counts.")]
    [InlineData("stage.xml", "<image w=", "<image path=\"bit.png\" w=", "stage.xml:11: The story has no file \"bit.png\".")]
    [InlineData("stage.xml", "x=\"414\" y=\"840\"", "x=\"4,14\" y=\"840\"", "stage.xml:18: the comma in x=\"4,14\" does not count: numbers have a point.")]
    [InlineData("stage.xml", "camera=\"character\"", "camera=\"character\" influence=\"0,3\"", "stage.xml:3: the comma in influence=\"0,3\" does not count: numbers have a point.")]
    [InlineData("stage.xml", "</canvas>", "<include path=\"places.xml\"/></canvas>", "lies in a folder, such as stage/layout.xml.")]
    [InlineData("stage.xml", "^_^", "^☃^", "stage.xml:14: The game's fonts have no \"☃\", so players see an empty box there.")]
    [InlineData("canvas", "\"Bit\"", "\"Bit 🤖\"", "canvas: The game's fonts have no \"🤖\", so players see an empty box there.")]
    [InlineData("manifest.xml", "Beach\"", "Beach 🏖️\"", "manifest.xml: The game's fonts have no \"🏖️\", so players see an empty box there.")]
    [InlineData("stage.xml", "^_^", "^&^", "The stage layout \"stage.xml\" is not well-formed in line 14: \"&\" is written \"&amp;\" here.")]
    [InlineData("canvas", "\"Bit\"", "\"Bit & Co\"", "canvas:2: \"&\" is written \"&amp;\" here.")]
    [InlineData("canvas", " name=", " id=", "script.txt:5: The story's list of speakers, the file \"canvas\", has nobody with a name and a nickname.")]
    [InlineData("script.txt", "// Only", "/* Only", "script.txt:1: this comment is never closed, so nothing behind it is read")]
    [InlineData("script.txt", "// Only", "/* Only", "script.txt: the script has no line, so its chapter is over at once")]
    [InlineData("script.txt", "() The", "background()\ncamera_move(posID:background.beech)\n() The", "script.txt:5: \"background\" has no part \"beech\". Did you mean 'beach'?")]
    [InlineData("script.txt", "Hello!", "Caf\u00E9!", "script.txt: some letters cannot be read, for the file is not saved as UTF-8.")]
    public void A_typing_error_in_any_file_is_told(string file, string right, string wrong, string told)
    {
        Change(file, right, wrong);
        if (told.EndsWith("UTF-8.", StringComparison.Ordinal))
            Files[file] = Encoding.Latin1.GetBytes(Encoding.UTF8.GetString(Files[file]));

        WriteFiles();
        OpenTitle();
        Reader.Press("Begin");
        StepUntil(() => Logged.Exists(message => message.EndsWith(told, StringComparison.Ordinal)));
    }

    [Theory]
    [InlineData("cut", "is a damaged picture: a part of the file is missing.")]
    [InlineData("wide", "is 20000 × 1 pixels large, and no side of a picture can have more than 16384.")]
    [InlineData("page", "is no picture of a kind that the game can show, such as png or jpg.")]
    [InlineData("grey", "is a picture that is damaged, or stored in a way that the game cannot read. Save it as png.")]
    public void A_picture_that_cannot_be_shown_is_told_with_the_reason_and_the_line_that_names_it(string kind, string told)
    {
        byte[] wide = [.. PlayableStory.Dot];
        BinaryPrimitives.WriteInt32BigEndian(wide.AsSpan(16), 20_000);
        Files["bit.png"] = kind switch
        {
            "cut" => PlayableStory.Dot[..45],
            "wide" => wide,
            "page" => "<html>"u8.ToArray(),
            _ => [0, 0, 3, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0, 1, 0, 8, 0, 255],
        };
        Change("stage.xml", "<image w=", "<image path=\"bit.png\" w=");
        WriteFiles();
        OpenTitle();
        Reader.Press("Begin");
        StepUntil(() => Logged.Contains($"stage.xml:11: \"bit.png\" {told}"));
    }

    [Theory]
    [InlineData("canvas.txt", "The story's list of speakers is called \"canvas\", without an ending: nobody reads \"canvas.txt\".")]
    [InlineData("speakers", "The story has no list of speakers, the file \"canvas\", so name plates say \"bit\" and the like.")]
    public void A_list_of_speakers_that_nobody_finds_is_missed(string name, string told)
    {
        Files.Remove("canvas", out byte[]? list);
        Files[name] = list!;
        WriteFiles();
        OpenTitle();
        Reader.Press("Begin");
        StepUntil(() => Logged.Contains($"{Script}:5: {told}"));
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

    private void Change(string file, string right, string wrong) =>
        Files[file] = Encoding.UTF8.GetBytes(Encoding.UTF8.GetString(Files[file]).Replace(right, wrong));

    /// <summary>A file's name at the start of a line, and its text below it.</summary>
    [GeneratedRegex(@"^`(?<name>[\w.]+)`[^\n]*\n\n```\w*\n(?<text>.*?)```", RegexOptions.Multiline | RegexOptions.Singleline)]
    private static partial Regex FileOnPage();
}
