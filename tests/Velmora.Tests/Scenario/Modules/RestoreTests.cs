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

/// <summary>Plays the sample story to its end, and comes back to some of its lines.</summary>
public sealed class RestoreTests : ModuleTest
{
    /// <summary>Looking takes a while, so not every line has its turn.</summary>
    private const int LinesBetween = 9;

    private readonly UserSaveData save;

    public RestoreTests()
    {
        GameManager.DeleteAllSaveData();
        save = GameManager.LoadSaveDataCreateIfMissing(1, 1, GameManager.DEFAULT_SAVE_SLOT);
        save.ChapterId = 2;

        // Pictures take long to read, and their names tell enough.
        string story = Path.Combine(Resources.Folder, "../stories/last-lamp");
        foreach (string file in Directory.GetFiles(story, "*", SearchOption.AllDirectories).Where(file => !file.EndsWith(".png", StringComparison.Ordinal)))
            Files.Write(Path.GetRelativePath(story, file), File.ReadAllBytes(file));
    }

    [Theory]
    [InlineData("script/chapter1.txt")]
    [InlineData("script/chapter2.txt")]
    public void A_restored_position_looks_and_sounds_as_it_did(string script)
    {
        List<(int Id, string Look)> lines = [.. PlayToEnd(ResourceProvider.LoadText(script)!)];
        Assert.True(lines.Count > 5);

        // First while the story still stands on the stage, then as after a new start of the game.
        foreach (bool isStageEmpty in new[] { false, true })
        {
            foreach ((int id, string look) in lines)
            {
                Start(ResourceProvider.LoadText(script)!, id, isStageEmpty);
                Assert.Equal($"{id}\n{look}", $"{id}\n{Look()}");
            }
        }
    }

    private IEnumerable<(int Id, string Look)> PlayToEnd(string script)
    {
        int lines = 0;
        int choices = 0;
        for (Start(script, commandId: 1, isStageEmpty: true); !Thread.IsEnd; Step(0.25f))
        {
            if (Thread.STATUS == CommandThread.COMMAND_STATUS.WAITING)
            {
                if (++lines % LinesBetween == 0)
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
        for (int i = 0; i < 8; i++)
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
