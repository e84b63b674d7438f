using Velmora.Audio;
using Velmora.Core;
using Velmora.Core.Util.Files;
using Velmora.Data.Resources;
using Velmora.Data.User;
using Velmora.Engine.Drawing;
using Velmora.Engine.Objects;
using Velmora.Engine.Platform;
using Velmora.Engine.Sound;
using Velmora.Engine.Templates;
using Velmora.Engine.Tests;
using Velmora.Scenario;
using Velmora.Stage;
using Velmora.UI.Framework;

namespace Velmora.Tests.Scenario.Modules;

/// <summary>Plays the sample story to its end, and then comes back to each of its lines.</summary>
public sealed class RestoreTests : EngineTest
{
    private readonly ZipResourceProvider package = new(Path.Combine(Engine.Resources.Folder, "../stories/bin/last-lamp.zip"));
    private readonly List<string> errors = [];
    private readonly GameManager game;
    private readonly StoryPages pages;

    public RestoreTests()
    {
        Log.Written += entry =>
        {
            if (entry.Kind is not LogKind.Info)
                errors.Add(entry.Message);
        };
        ResourceProvider.Provider = package;
        Backend.WindowSize = (828, 1472);
        Engine.Resources.Load<Template>("Game/Stage")!.Instantiate();
        Engine.Resources.Load<Template>("Game/Modules")!.Instantiate();
        Make<AudioManager>();
        Make<UserDataManager>();
        Make<HXUIManager>();
        pages = Make<StoryPages>();
        game = Make<GameManager>();
        Step();
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_restored_position_looks_and_sounds_as_it_did(int chapter)
    {
        var manifest = XmlFileSerializer.FromXmlText<ScenarioManifest>(ResourceProvider.LoadText("manifest.xml")!)!;
        ManifestChapter file = manifest.Episodes![0].Chapters![chapter];
        string script = ResourceProvider.LoadText(file.Path!)!;
        var save = new UserSaveData("unused") { CommandId = 1, ChapterId = 2 };
        game.LoadedSaveData = save;

        OrderedDictionary<int, string> seen = [];
        Start(1);
        while (!game.ActiveThread!.IsEnd)
        {
            if (game.ActiveThread.STATUS == CommandThread.COMMAND_STATUS.WAITING)
            {
                seen[game.ActiveThread.CommandId] = Look();
                game.ActiveThread.Next();
            }
            else if (pages.Choice?.Id == game.ActiveThread.CommandId)
            {
                pages.Choice.Options[0].Execute(game.Engine);
            }
            Step(0.25f);
        }

        Assert.Empty(errors);
        foreach ((int id, string expected) in seen)
        {
            Start(id);
            Step(0.25f);
            Assert.Equal($"{id}\n{expected}", $"{id}\n{Look()}");
        }

        void Start(int id)
        {
            game.Stop();
            CanvasManager.Load(file.Canvas!);
            save.CommandId = id;
            game.LoadComponents();
            game.StartGameV1(script, "test");
            game.ActiveThread!.Run();
        }
    }

    /// <summary>
    /// Tells what shows and sounds once everything that ends has ended. Of what goes on for ever it tells only the name.
    /// </summary>
    private string Look()
    {
        CanvasManager.FinishAnimations();
        for (int i = 0; i < 12; i++)
            Step(0.25f);

        List<string>? resting = null;
        SortedSet<string> all = [];
        for (int i = 0; i < 8; i++)
        {
            Step(0.25f);
            List<string> now = [.. Draw()];
            all.UnionWith(now.Select(line => line.Split('|')[0]));
            resting = resting is null ? now : [.. resting.Where(now.Contains)];
        }

        string sounds = string.Join('\n', Scenes.FindAll<AudioSource>().Where(source => source.IsPlaying).Select(source => $"{source.Clip} {source.Volume}"));
        all.ExceptWith(resting!.Select(line => line.Split('|')[0]));
        return $"{string.Join('\n', resting!)}\n{string.Join('\n', all)}\n{sounds}";
    }

    private IEnumerable<string> Draw()
    {
        DrawList frame = Backend.LastFrame!;
        return frame.Passes.SelectMany(pass => frame.Items
            .Slice(pass.FirstItem, pass.ItemCount)
            .Where(item => item.Source is Renderer)
            .Select(item =>
            {
                var renderer = (Renderer)item.Source!;
                Rect area = renderer.Bounds.Transform(renderer.Transform.WorldMatrix * pass.ToView);
                return $"{pass.Camera!.Name}/{renderer.Name} {item.Texture?.Name} {item.Material?.Shader}|{area} {item.Color}";
            }));
    }
}
