using System.Text.RegularExpressions;
using Velmora.Data.Resources;
using Velmora.Data.User;
using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Sound;
using Velmora.Scenario;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Stage;
using Velmora.Stage.Armatures;
using Velmora.UI.Dialogs;

namespace Velmora.Tests.Scenario.Modules;

/// <summary>Plays stories on the sample's stage to their end, and comes back to their lines.</summary>
public sealed class RestoreTests : ModuleTest
{
    /// <summary>Looking takes a while, so not every line has its turn.</summary>
    private const int LinesBetween = 9;

    private readonly UserSaveData save;

    public RestoreTests()
    {
        // What plays is told by name, so nobody needs to hear it.
        Mixer.Main.IsPaused = true;

        GameManager.DeleteAllSaveData();
        save = GameManager.LoadSaveDataCreateIfMissing(1, 1, GameManager.DEFAULT_SAVE_SLOT);
        save.ChapterId = 2;

        // Pictures take long to read, and their names tell enough.
        string story = Path.Combine(Resources.Folder, "../stories/last-lamp");
        foreach (string file in Directory.GetFiles(story, "*", SearchOption.AllDirectories).Where(file => !file.EndsWith(".png", StringComparison.Ordinal)))
            Files.Write(Path.GetRelativePath(story, file).Replace('\\', '/'), File.ReadAllBytes(file));
    }

    [Theory]
    [InlineData("script/chapter1.txt", 0)]
    [InlineData("script/chapter2.txt", 0)]
    [InlineData("script/chapter3.txt", 1)]
    public void A_restored_position_looks_and_sounds_as_it_did(string script, int taste)
    {
        // Nobody is there to play: all challenges count as won.
        string text = Regex.Replace(ResourceProvider.LoadText(script)!, @"^(timing|barrage)_QTE\(.*\)", "set_expression(SYS_QTE_RESULT = 1)", RegexOptions.Multiline);
        List<(int Id, string Look)> lines = [.. PlayToEnd(text, LinesBetween, taste)];
        Assert.True(lines.Count > 5);
        ComeBack(text, lines);
    }

    [Theory]
    [InlineData("voice_stop\nwait(0.1)\nbgm(sound/storm.ogg)\n() The storm sounds.")]
    [InlineData("canvas_add(a, chiyo)\ncanvas_add(b, orrin)\n() Orrin in front.\ncanvas_remove(a)\nwait(0.1)\ncanvas_add(a, chiyo)\n() Chiyo in front.")]
    [InlineData("canvas_add(a, chiyo, posID:mira)\n@mira enter(posID:pos_left)\n() Chiyo beside her.")]
    [InlineData("background_effect(gray)\n() Grey.\ncamera_effect(background, normal)\n() In colours.\ncamera_effect(character, gray)\n() All grey.")]
    [InlineData("@mira enter(posID:pos_left)\ncanvas_add(a, chiyo, posID:mira)\n() Both on the left.\n@mira change_position(posID:pos_right)\n() One on the right.")]
    [InlineData("@mira enter\n@mira animation(drift, count:1)\n() Out there.\n@mira change_position(100)\n() Nearer again.")]
    [InlineData("@mira enter\n@mira animation(drift, count:1, after:idle)\n() A step.\n() One more.\n@mira animation(drift, count:1)\n() There.\n() She stays.")]
    [InlineData("@mira enter\n@mira animation(nod)\n() She nods.\n@mira enter\n() Not any more.")]
    [InlineData("camera_effect(background, gray)\n() Grey.\nbackground_effect(sepia)\n() Brown.\ncamera_effect(background, gray)\n() Grey.\ncamera_effect(character, gray)\n() Both.")]
    [InlineData("characters_animations(appear:nod)\n@mira enter\n() She nods.\n() Then she breathes.")]
    [InlineData("characters_animations(appear:nod)\n@mira enter(anim:anim/bob.xml)\n() She nods.\n() Then she breathes, and bobs.")]
    [InlineData("@mira enter(anim:anim/bob.xml)\n() The deck heaves.\n@mira animation(nod, count:1, after:idle)\n() Firm ground.")]
    [InlineData("@mira enter(anim:anim/bob.xml)\n() The deck heaves.\n@mira change_position(100, time:1)\n() Here, too.\n() Still.")]
    [InlineData("@mira enter\n@mira animation(idle, count:1)\n() One breath.\n() And the next.")]
    [InlineData("canvas_add(a, chiyo, x:10, anim:drift)\n() Out there.\ncanvas_animation(a, rise, false)\n() Up, too.\ncanvas_animation(a, rise, false)\n() Once more.\ncanvas_add(a, chiyo, x:10)\n() Back.")]
    [InlineData("@mira enter\n@mira animation(nod, count:1)\n() She nods.\n@mira enter(anim:anim/bob.xml)\n() Then she breathes, and bobs.")]
    [InlineData("@mira enter\n() She stands.\n@mira animation(anim/bob.xml)\n@mira enter\n() She still does.")]
    [InlineData("choice\n{\nTake a coat\n{\n@mira permanent_var(style, raincoat)\nchoice_restart\n}\nGo\n}\n() Out there.\n@mira enter(style:office)\n() She has her coat on.")]
    [InlineData("characters_animations(disappear:anim/leave.xml)\n@mira enter(posID:pos_left)\n() Here.\n@mira exit\n@orrin enter(posID:mira)\n() He takes her place.")]
    [InlineData("canvas_add(a, chiyo, posID:mira)\n@mira enter(posID:pos_left)\n() Both on the left.\n@mira exit\n() One is still there.")]
    [InlineData("@mira enter(posID:pos_left, anim:rise)\n() Up there.\n@mira animation(nod, count:1)\n() She nods.\n@mira change_position(posID:pos_right)\n() Down again.")]
    [InlineData("canvas_add(a, chiyo)\ncanvas_animation(a, rise, false)\nwait(0.1)\ncanvas_animation(a, drift, false)\n() Up there, and further.")]
    [InlineData("canvas_add(a, window, x:100)\n@mira enter(posID:a.nothing)\n() At the window.\ncanvas_add(a, window, x:500)\n() It has gone on.")]
    [InlineData("@mira enter\n@mira animation(drift)\n() Out there.\n@mira change_position(100)\n() Nearer again.")]
    [InlineData("characters_animations(appear:drift)\n@mira enter\n() She came from the left.\n() She stays.")]
    [InlineData("canvas_add(a, chiyo, anim:drift)\n() Out there.\ncanvas_animation(a, anim/bob.xml)\n() It heaves.\ncanvas_animation(a, drift, false)\n() Further.\n() Still there.")]
    [InlineData("canvas_add(a, chiyo)\ncanvas_animation(a, drift, false)\n() Out there.\ncanvas_animation(a, drift)\n() Once more.\n() Still there.")]
    [InlineData("canvas_add(a, chiyo, anim:anim/bob.xml)\n() The deck heaves.\ncanvas_add(a, chiyo, x:100, anim:drift)\ncanvas_animation(a, anim/bob.xml)\n() Out there, too.")]
    [InlineData("@orrin enter(posID:mira)\n@mira enter(posID:pos_left)\n() Both on the left.\n@mira change_position(posID:pos_right)\n() One on the right.")]
    [InlineData("@mira enter(posID:neighbour)\n() Where a light will be.\ncanvas_add(neighbour, neighbour)\n() It is lit.")]
    public void Every_scene_comes_back_as_it_was_left(string script)
    {
        Files.Write("rise", """<animation loop="false"><curve name="pos" type="vec2"><key t="0" /><key t="12" y="50" /></curve></animation>""");
        Files.Write("drift", """<animation loop="false"><curve name="pos" type="vec2"><key t="0" /><key t="12" x="50" /></curve></animation>""");
        script = $"background(harbour)\nbgm(sound/harbour.ogg)\n() A quiet evening.\n{script}";
        ComeBack(script, [.. PlayToEnd(script, linesBetween: 1)]);
    }

    /// <summary>Comes back to lines, and looks whether all is as it was.</summary>
    private void ComeBack(string script, IReadOnlyList<(int Id, string Look)> lines)
    {
        // First while the story still stands on the stage, then as after a new start of the game.
        foreach (bool isStageEmpty in new[] { false, true })
        {
            foreach ((int id, string look) in lines)
            {
                Start(script, id, isStageEmpty);
                Assert.Equal($"{id}\n{look}", $"{id}\n{Look()}");
            }
        }
    }

    private IEnumerable<(int Id, string Look)> PlayToEnd(string script, int linesBetween, int taste = 0)
    {
        int lines = 0;
        int choices = taste;
        for (Start(script, commandId: 1, isStageEmpty: true); !Thread.IsEnd; Step(0.25f))
        {
            if (Thread.STATUS == CommandThread.COMMAND_STATUS.WAITING)
            {
                if (++lines % linesBetween == 0)
                    yield return (Thread.CommandId, Look());

                Thread.Next();
            }
            else if (CommandThread.GetCommand(Thread.CommandId, Thread.Commands) is ChoiceStartCommand choice)
            {
                Thread.Jump(choice.Options[choices++ % choice.Options.Count].Id + 1);
            }
            else
            {
                Scenes.Find<ModalMessage>()?.HideImmediately();
            }
        }
    }

    private void Start(string script, int commandId, bool isStageEmpty)
    {
        if (isStageEmpty)
        {
            GameManager.Instance.Stop();
            Assert.True(CanvasManager.Load("stage/layout.xml"));
        }
        else
        {
            Thread.SceneObject.Destroy();
        }

        GameManager.Instance.LoadedSaveData = save;
        save.CommandId = commandId;
        Play(script);
    }

    /// <summary>
    /// Tells what shows and sounds once everything has come to its end that has one. Of what goes on for ever it tells the name.
    /// </summary>
    private string Look()
    {
        CanvasManager.FinishAnimations();
        Draw(3);

        List<(string What, string How)> resting = [.. Describe()];
        SortedSet<string> moving = new(StringComparer.Ordinal);

        // Longer than the rests of anything that moves now and then.
        for (int i = 0; i < 14; i++)
        {
            Step(0.2f);
            List<(string What, string How)> now = [.. Describe()];
            moving.UnionWith(now.Except(resting).Select(item => item.What));
            resting = [.. resting.Intersect(now)];
        }

        return string.Join('\n', [.. resting.Select(item => $"{item.What}: {item.How}"), .. moving]);
    }

    private IEnumerable<(string What, string How)> Describe()
    {
        DrawList frame = Backend.LastFrame!;
        foreach (DrawPass pass in frame.Passes)
        {
            foreach (ScreenStep step in frame.Steps.Slice(pass.FirstStep, pass.StepCount))
                yield return (pass.Camera!.Name, step.Material.Shader);

            foreach (DrawItem item in frame.Items.Slice(pass.FirstItem, pass.ItemCount).Where(item => item.Source is Renderer))
            {
                string name = $"{pass.Camera!.Name} {item.Texture?.Name} {item.Material?.Shader}";
                yield return (name, $"{item.Matrix * pass.ToView} {item.Color}");
                if (item.Source is not ArmatureRenderer figure)
                    continue;

                List<string> wears = [];
                List<string> pose = [];
                figure.Armature.Pose((display, place, color) =>
                {
                    wears.Add(display.Name);
                    pose.Add($"{place} {color}");
                });
                yield return ($"{name} wears", string.Join(' ', wears));
                yield return ($"{name} pose", string.Join(' ', pose));
            }
        }

        foreach (AudioSource source in Scenes.FindAll<AudioSource>().Where(source => source is { IsPlaying: true, Loop: true }))
            yield return (source.Name, $"{source.Clip} {source.Volume}");
    }
}
