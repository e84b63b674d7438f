using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Numerics;
using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;
using Velmora.Core.Constants;
using Velmora.Data.Resources;
using Velmora.Data.User;
using Velmora.Debug.Preview;
using Velmora.Engine.Drawing;
using Velmora.Engine.Tests;
using Velmora.Stage;
using Velmora.UI.Dialogs;
using Velmora.UI.Game;
using Velmora.UI.Game.Choice;
using Velmora.UI.Title;

namespace Velmora.Tests.Debug;

/// <summary>An author's editor speaks with the game.</summary>
public sealed partial class PreviewLinkTests : EngineTest, IDisposable
{
    private const string Stage = """<canvas w="828" h="1472"><layer name="sky" camera="background"/><node name="pier"><image path="pier.png" w="9" h="9" layer="sky"/></node></canvas>""";
    private const string Script = "background(pier)\nse(a.ogg)\n() こんにちは\nse(a.ogg)\n() Two.";

    private readonly string folder = Directory.CreateTempSubdirectory("velmora-preview-").FullName;
    private readonly TCPServer link;

    public PreviewLinkTests()
    {
        File.WriteAllText(Path.Combine(folder, "stage.xml"), Stage);
        File.WriteAllText(Path.Combine(folder, "script.txt"), Script);
        GlobalSceneManager.StartScene = SceneNames.Title;
        Scenes.Load(SceneNames.Global);
        Steps(10);

        // What is made there outlasts all other scenes.
        SceneObject home = GlobalSceneManager.Instance.SceneObject;
        Make<EditorInteractManager>(parent: home);
        link = Make<TCPServer>(parent: home);
        link.Port = 0;
        Steps(2);
    }

    private static string Line => GameUIManager.FindInstance()?.GameText?.GetContext() ?? "";

    void IDisposable.Dispose()
    {
        Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Theory]
    [InlineData("""{"cmd_":"Ping","requestID":"7"}""", """{ "requestID" : "7", "success" : true, "result" : Pong }""")]
    [InlineData("""{"cmd_":"Ping"}""", "")]
    [InlineData("""{"cmd_":"ping","requestID":"7"}""", null)]
    [InlineData("""{"requestID":"7"}""", null)]
    [InlineData("""["Ping"]""", null)]
    [InlineData("""{"cmd_":"GetCanvasTypes","requestID":"a\"b"}""", """{ "requestID" : "a\"b", "success" : false, "error" : "Canvas not loaded" }""")]
    [InlineData("""{"cmd_":"ParseScript","requestID":"1"}""", """{ "requestID" : "1", "success" : true, "result" : [] }""")]
    [InlineData("""{"cmd_":"ParseScript","requestID":"1","url":"none.txt"}""", """{ "requestID" : "1", "success" : false, "error" : "unable to read file" }""")]
    [InlineData("""{"cmd_":"GetAssetsList","requestID":"1"}""", """{ "requestID" : "1", "success" : false, "error" : "Invalid args" }""")]
    [InlineData("""{"cmd_":"GetAssetsList","requestID":"1","scriptURL":"script.txt"}""", """{ "requestID" : "1", "success" : false, "error" : "Canvas not found" }""")]
    [InlineData(
        """{"cmd_":"GetAssetsList","requestID":"1","scriptURL":"script.txt","canvasURL":"stage.xml"}""",
        """{ "requestID" : "1", "success" : true, "result" : ["a.ogg","pier.png","stage.xml","script.txt"] }""")]
    public void A_message_has_its_answer(string message, string? answer)
    {
        ReadFromFolder();
        Assert.Equal(answer, Say(message));
    }

    [Fact]
    public void An_editor_plays_a_script_and_asks_what_stands_on_its_stage()
    {
        ReadFromFolder();
        Say("""{"cmd_":"Start","scriptURL":"script.txt","canvasURL":"stage.xml","command":"5"}""");
        StepUntil(() => Line == "こんにちは");

        Assert.Contains("""[{"id":"pier","name":"pier","type":"node","vars":null}]""", Say("""{"cmd_":"GetCanvasTypes","requestID":"1","namesOnly":true}"""));
        Assert.Contains("pier", Say("""{"cmd_":"GetAppliedSceneState","requestID":"1"}"""));
        Say("""{"cmd_":"Pause","paused":"false"}""");
        Assert.Equal(0, Clock.TimeScale);
        Say("""{"cmd_":"Pause","paused":false}""");
        Assert.Equal(1, Clock.TimeScale);
        Say("""{"cmd_":"OnKey","shift":true}""");
        Assert.True(EditorInteractManager.ShiftButton);
    }

    [Fact]
    public void Each_preview_takes_the_place_of_the_one_before()
    {
        ReadFromFolder();
        foreach ((int command, string line) in new[] { (3, "こんにちは"), (99, "Two."), (1, "") })
        {
            Say($$"""{"cmd_":"Preview","scriptURL":"script.txt","canvasURL":"stage.xml","command":{{command}}}""");
            Steps(64);
            Assert.Equal((line, 1), (Line, Scenes.FindAll<Velmora.Scenario.CommandThreadV1>().Count()));
        }
    }

    [Fact]
    public void A_preview_remembers_its_script_and_lets_nobody_choose()
    {
        File.WriteAllText(Path.Combine(folder, "script.txt"), """
            @bit permanent_var(style, raincoat)
            @bit enter(plain)
            choice()
            {
            Stay
            {
            () You stay.
            }
            }
            """);
        ReadFromFolder();
        Say("""{"cmd_":"Preview","scriptURL":"script.txt","canvasURL":"stage.xml","command":3}""");
        StepUntil(() => Scenes.Find<ChoiceBtnItem>() is { ChoiceBtn.IsInteractable: true });
        Assert.Contains("raincoat", Say("""{"cmd_":"GetAppliedSceneState","requestID":"1"}"""));

        Tap(Scenes.Find<ChoiceBtnItem>()!.Layout.ScreenRect.Center);
        Steps(100);
        Assert.NotNull(Scenes.Find<ChoiceBtnItem>());
    }

    [Theory]
    [InlineData(1, "pier")]
    [InlineData(0, "beach")]
    public void A_preview_behind_a_condition_shows_what_a_reader_finds_there(int value, string place)
    {
        File.WriteAllText(
            Path.Combine(folder, "script.txt"),
            $"set_expression(CFLG_dark = 1)\nif(exp:CFLG_dark=={value})\n{{\nbackground(pier)\n}}\nelse\n{{\nbackground(beach)\n}}\n() Here.");
        ReadFromFolder();
        Say("""{"cmd_":"Preview","scriptURL":"script.txt","canvasURL":"stage.xml","command":8}""");
        StepUntil(() => Line == "Here.");
        Assert.Contains($"\"{place}\"", Say("""{"cmd_":"GetAppliedSceneState","requestID":"1"}"""));
    }

    [Fact]
    public void A_preview_behind_a_choice_shows_the_last_way_that_leads_there()
    {
        File.WriteAllText(
            Path.Combine(folder, "script.txt"),
            "choice\n{\nStay\nGo\n{\nbackground(pier)\n}\nAsk\n{\nbackground(beach)\nchoice_restart\n}\nFall\n{\nbackground(sea)\ngame_over\n}\n}\n() Here.");
        ReadFromFolder();
        Say("""{"cmd_":"Preview","scriptURL":"script.txt","canvasURL":"stage.xml","command":99}""");
        StepUntil(() => Line == "Here.");
        Assert.Contains("\"pier\"", Say("""{"cmd_":"GetAppliedSceneState","requestID":"1"}"""));
    }

    [Fact]
    public void A_preview_of_a_story_for_two_needs_no_partner()
    {
        StepUntil(() => Scenes.Find<TitlePageWindow>() is not null);
        GameManager.Instance.SetPackageName("my.pair", isSolo: false);
        ReadFromFolder();
        Say("""{"cmd_":"Preview","scriptURL":"script.txt","canvasURL":"stage.xml","command":3}""");
        StepUntil(() => Line == "こんにちは");
        Steps(200);
        Assert.Null(Scenes.Find<ModalMessage>());

        Say("""{"cmd_":"Stop"}""");
        StepUntil(() => !EditorInteractManager.IsInPreviewMode);
        Assert.Equal(("my.pair", false), (GameManager.Instance.PackageName, GameManager.Instance.IsSolo));
    }

    [Theory]
    [InlineData("Preview", 2, "Ann", "The cook and The reader")]
    [InlineData("Start", 2, "Ann", "The cook and The reader")]
    [InlineData("Preview", 1, "Ann", "Ann and Ann")]
    [InlineData("Preview", 1, "", "The cook and The reader")]
    public void An_author_sees_two_players_as_the_first_of_them(string wish, int players, string author, string names)
    {
        UserDataManager.Instance.UserLocal.DefaultName = author;
        StoryFiles.PackageFolder = Path.Combine(folder, "bin");
        File.WriteAllText(Path.Combine(folder, "my.pair.json"), $$"""{ "players": {{players}} }""");
        File.WriteAllText(Path.Combine(folder, "manifest.xml"), """
            <manifest package="my.pair"><characters>
              <character id="finn" name="The reader" avatarIndex="1"/><character id="wren" name="The cook" avatarIndex="0"/>
            </characters></manifest>
            """);
        File.WriteAllText(Path.Combine(folder, "script.txt"), "if(character:wren)\n{\nbackground(pier)\n}\n() [name:wren] and [name:finn]");
        ReadFromFolder();
        Say($$"""{"cmd_":"{{wish}}","scriptURL":"script.txt","canvasURL":"stage.xml","command":5}""");
        StepUntil(() => Line.Contains(" and ", StringComparison.Ordinal));
        Assert.Equal(names, Line);
        Assert.Equal(players == 2, Say("""{"cmd_":"GetAppliedSceneState","requestID":"1"}""")!.Contains("pier", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData("Preview")]
    [InlineData("Start")]
    public void An_author_who_looks_at_a_story_for_two_alone_comes_past_where_both_have_to_agree(string wish)
    {
        StoryFiles.PackageFolder = Path.Combine(folder, "bin");
        File.WriteAllText(Path.Combine(folder, "my.pair.json"), """{ "players": 2 }""");
        File.WriteAllText(Path.Combine(folder, "manifest.xml"), """
            <manifest package="my.pair"><characters>
              <character id="wren" name="The cook" avatarIndex="0"/><character id="finn" name="The reader" avatarIndex="1"/>
            </characters></manifest>
            """);
        File.WriteAllText(
            Path.Combine(folder, "script.txt"),
            "choice\n{\nLeft\n{\nif(exp:SYS_CHOICE_MATCH==1)\n{\nbackground(pier)\n}\nelse\n{\n() Two ways.\nchoice_restart\n}\n}\n}\n() Here.");
        ReadFromFolder();
        int place = wish == "Start" ? 1 : 99;
        Say($$"""{"cmd_":"{{wish}}","scriptURL":"script.txt","canvasURL":"stage.xml","command":{{place}}}""");
        if (wish == "Start")
        {
            StepUntil(() => Scenes.Find<ChoiceBtnItem>() is { ChoiceBtn.IsInteractable: true });
            Tap(Scenes.Find<ChoiceBtnItem>()!.Layout.ScreenRect.Center);
        }

        StepUntil(() => Line.Length > 0);
        Assert.Equal("Here.", Line);
        Assert.Contains("pier", Say("""{"cmd_":"GetAppliedSceneState","requestID":"1"}"""));
    }

    [Fact]
    public void Each_mistake_in_a_preview_is_told_once()
    {
        List<string> told = [];
        Log.Written += entry => told.Add($"{entry.Kind} {entry.Message}");
        ReadFromFolder();
        File.WriteAllText(Path.Combine(folder, "script.txt"), "timing_QTE(pointInterval:fast)");
        Say("""{"cmd_":"Preview","scriptURL":"script.txt","canvasURL":"stage.xml","command":1}""");
        StepUntil(() => told.Exists(message => message.StartsWith("Warning script:1: ", StringComparison.Ordinal)));
        told.Clear();
        foreach (string text in new[] { "One.", "One. Two." })
        {
            File.WriteAllText(Path.Combine(folder, "script.txt"), $"background(peer)\n() {text}");
            Say("""{"cmd_":"Preview","scriptURL":"script.txt","canvasURL":"stage.xml","command":2}""");
            StepUntil(() => Line == text);
        }

        Assert.Single(told, message => message.StartsWith("Warning script:1: ", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData("Preview")]
    [InlineData("Start")]
    public void The_screen_lies_with_a_stage_until_the_editor_leads_back_to_the_title(string wish)
    {
        File.WriteAllText(Path.Combine(folder, "stage.xml"), Stage.Replace("828", "2000", StringComparison.Ordinal));
        ReadFromFolder();
        Say($$"""{"cmd_":"{{wish}}","scriptURL":"script.txt","canvasURL":"stage.xml","command":3}""");
        StepUntil(() => Line == "こんにちは");
        Assert.True(Screen.IsLying);

        Say("""{"cmd_":"Stop"}""");
        StepUntil(() => Scenes.Find<TitlePageWindow>() is not null);
        Assert.False(Screen.IsLying || EditorInteractManager.IsInPreviewMode || GameManager.Instance.IsInGame);

        // The title has its own pictures read meanwhile.
        Steps(64);
        Say($$"""{"cmd_":"{{wish}}","scriptURL":"script.txt","canvasURL":"stage.xml","command":3}""");
        StepUntil(() => Line == "こんにちは");
    }

    [Theory]
    [InlineData(40)]
    [InlineData(300)]
    public void A_preview_takes_the_place_of_a_story_that_is_played(int frames)
    {
        ReadFromFolder();
        Say("""{"cmd_":"Start","scriptURL":"script.txt","canvasURL":"stage.xml","command":1}""");
        Steps(frames);
        Say("""{"cmd_":"Preview","scriptURL":"script.txt","canvasURL":"stage.xml","command":5}""");
        Steps(64);

        for (int i = 0; i < 3; i++)
        {
            Tap(new Vector2(414, 840));
            Steps(64);
            Assert.Equal(("Two.", 1), (Line, Scenes.FindAll<Velmora.Scenario.CommandThreadV1>().Count()));
        }
    }

    [Theory]
    [InlineData(false, 514, 890, 1)]
    [InlineData(true, 414, 840, 2.5f)]
    public void Authors_move_what_stands_in_a_preview_and_with_shift_they_change_its_size(bool isShiftHeld, float x, float y, float scale)
    {
        File.WriteAllText(Path.Combine(folder, "stage.xml"), """
            <canvas w="828" h="1472"><layer name="front" camera="character"/>
            <node name="bit" layer="front"><image w="320" h="260" r="0.2"/></node><anchor name="middle" x="414" y="840"/></canvas>
            """);
        File.WriteAllText(Path.Combine(folder, "script.txt"), "@bit enter(posID:middle)\n() Here.");
        ReadFromFolder();
        Say("""{"cmd_":"Preview","scriptURL":"script.txt","canvasURL":"stage.xml","command":2}""");
        Say($$"""{"cmd_":"OnKey","shift":{{(isShiftHeld ? "true" : "false")}}}""");
        StepUntil(() => Line == "Here.");
        Steps(64);

        Press(new Vector2(414, 840));
        Backend.Next.Pointer = new Vector2(514, 890);
        Step();
        Release();
        CanvasManager.ObjectPosScale place = CanvasManager.GetObjectPosScale("bit");
        Assert.Equal((x, y, scale), (MathF.Round(place.Pos.X), MathF.Round(place.Pos.Y), place.Scale));
    }

    [Fact]
    public void A_story_that_follows_a_preview_is_only_read_and_leads_back_to_the_title_before()
    {
        StepUntil(() => Scenes.Find<TitlePageWindow>() is not null);
        string story = GameManager.Instance.PackageName;
        ReadFromFolder();
        foreach (string wish in new[] { "Preview", "Start" })
        {
            Say($$"""{"cmd_":"{{wish}}","scriptURL":"script.txt","canvasURL":"stage.xml","command":1}""");
            Steps(64);
        }

        StepUntil(() => Line == "こんにちは" && !GameUIManager.Instance.LockedNext);

        Backend.Next.Wheel = Vector2.UnitY;
        Press(new Vector2(414, 840));
        Backend.Next.Pointer = new Vector2(514, 890);
        Step();
        Release();
        Assert.Equal((Vector2.Zero, 1), (CanvasManager.CameraPos, CanvasManager.CameraScale));

        StepUntil(() => Line == "Two.");
        GameManager.Instance.BeginAgain();
        StepUntil(() => Line == "こんにちは" && !GameUIManager.Instance.LockedNext);

        StepUntil(() =>
        {
            Tap(new Vector2(414, 840));
            return Scenes.Find<TitlePageWindow>() is not null;
        });
        Assert.Equal(story, GameManager.Instance.PackageName);
        Assert.False(GameManager.ExistsSaveData(plovraId: 0, episodeId: 1, GameManager.DEFAULT_SAVE_SLOT), "The player's place there is not the preview's.");
    }

    [Fact]
    public async Task An_editor_that_leaves_without_its_answers_is_followed_by_the_next()
    {
        using (TcpClient editor = await Connect())
        {
            string questions = string.Concat(Enumerable.Repeat("""{"cmd_":"Ping","requestID":"1"}""", 300));
            await editor.GetStream().WriteAsync(Encoding.UTF8.GetBytes(questions));
            Steps(2);
            editor.LingerState = new LingerOption(enable: true, seconds: 0);
        }

        using TcpClient next = await Connect();
        Assert.NotEqual(0, await Wait(next.GetStream().ReadAsync(new byte[100]).AsTask()));
    }

    [Fact]
    public async Task Time_goes_on_when_the_editor_that_stopped_it_has_left()
    {
        using (TcpClient editor = await Connect())
        {
            await editor.GetStream().WriteAsync("""{"cmd_":"Pause"}{"cmd_":"OnKey","shift":true}"""u8.ToArray());
            StepUntil(() => EditorInteractManager.ShiftButton);
            Assert.Equal(0, Clock.TimeScale);
        }

        StepUntil(() => !EditorInteractManager.ShiftButton);
        Assert.Equal(1, Clock.TimeScale);
    }

    [Fact]
    public async Task Messages_come_in_pieces_and_web_pages_not_at_all()
    {
        using TcpClient editor = await Connect();
        NetworkStream line = editor.GetStream();
        byte[] words = Encoding.UTF8.GetBytes("""{"cmd_":"Ping","requestID":"灯}"}{"cmd_":"Ping","requestID":"2"}""");
        await line.WriteAsync(words.AsMemory(0, 29));
        Steps(3);
        await line.WriteAsync(words.AsMemory(29));
        using var answers = new StreamReader(line);
        Assert.Equal("""{"deviceName":"Unknow"}{ "requestID" : "灯}", "success" : true, "result" : Pong }""", await Wait(answers.ReadLineAsync()));
        Assert.Contains("\"2\"", await Wait(answers.ReadLineAsync()));
        editor.Close();

        using TcpClient page = await Connect();
        await page.GetStream().WriteAsync("POST / HTTP/1.1\r\n\r\n{\"cmd_\":\"Pause\"}"u8.ToArray());
        using var refusal = new StreamReader(page.GetStream());
        Assert.Equal("""{"deviceName":"Unknow"}""", await Wait(refusal.ReadToEndAsync()));
        Assert.Equal(1, Clock.TimeScale);
    }

    [FactOn("Linux macOS", "Windows has no bash.")]
    public async Task The_example_of_the_page_for_editors_shows_the_first_story()
    {
        string documents = Path.Combine(Resources.Folder, "../docs");
        string story = Path.Combine(folder, "stories/first");
        Directory.CreateDirectory(story);
        foreach (Match file in FileOnPage().Matches(File.ReadAllText(Path.Combine(documents, "your-first-story.md"))))
            File.WriteAllText(Path.Combine(story, file.Groups["name"].Value), file.Groups["text"].Value);

        string example = Example().Match(File.ReadAllText(Path.Combine(documents, "preview.md"))).Groups[1].Value;
        using Process editor = Process.Start(new ProcessStartInfo("bash", ["-c", example.Replace("8052", $"{link.Port}")])
        {
            WorkingDirectory = folder,
            RedirectStandardOutput = true,
        })!;
        Assert.Contains("\"bit\"", await Wait(editor.StandardOutput.ReadToEndAsync()));
        Assert.NotNull(CanvasManager.Document!.GetNode("bit"));
    }

    private void ReadFromFolder() => Say($$"""{"cmd_":"SetURLPrefix","prefix":"{{JsonEncodedText.Encode(folder)}}/"}""");

    private static string? Say(string message) => EditorInteractManager.Instance.InstantMessage(message);

    private async Task<TcpClient> Connect()
    {
        var client = new TcpClient();
        await Wait(client.ConnectAsync(IPAddress.Loopback, link.Port).ContinueWith(_ => true, TaskScheduler.Default));
        return client;
    }

    /// <summary>The game goes on meanwhile.</summary>
    private async Task<T> Wait<T>(Task<T> work)
    {
        StepUntil(() => work.IsCompleted);
        return await work;
    }

    /// <summary>A file's name at the start of a line, and its text below it.</summary>
    [GeneratedRegex(@"^`(?<name>[\w.]+)`[^\n]*\n\n```\w*\n(?<text>.*?)```", RegexOptions.Multiline | RegexOptions.Singleline)]
    private static partial Regex FileOnPage();

    [GeneratedRegex("```bash\n(.*?)```", RegexOptions.Singleline)]
    private static partial Regex Example();
}
