namespace Velmora.Engine.Tests.Objects;

public sealed class SceneTests : EngineTest
{
    private static readonly List<string> Calls = [];

    public SceneTests()
    {
        Calls.Clear();
        var content = new ContentFolder();
        content.Write("Scenes/Harbour.xml", "<Scene><Traveller name='a' goesTo='Sea' /><Traveller name='b' /></Scene>");
        content.Write("Scenes/Sea.xml", "<Scene><Traveller name='c' /></Scene>");
        content.Write("Scenes/Torn.xml", "<Scene><Traveler name='d' /></Scene>");
    }

    [Fact]
    public void A_scene_asked_for_while_another_wakes_takes_its_place_before_any_start()
    {
        Scenes.Load("Harbour");
        Step();
        Assert.Equal(["a wakes", "b wakes", "c wakes", "c starts"], Calls);
        Assert.Equal(["Sea"], Scenes.Loaded.Select(scene => scene.Name));
        Assert.Null(Scenes.FindObject("a"));
    }

    [Fact]
    public void A_scene_beside_the_others_comes_and_goes_alone()
    {
        Scenes.Load("Sea");
        Step();
        Scene sea = Scenes.Active;
        SceneLoad load = Scenes.LoadAdditive("Sea");
        Assert.False(load.IsDone);
        Step();
        Assert.Equal([sea, load.Scene!], Scenes.Loaded);
        Assert.Same(sea, Scenes.Active);

        Scenes.Unload(sea);
        Assert.False(sea.IsValid);
        Assert.Same(load.Scene, Scenes.Active);
    }

    [Fact]
    public void A_scene_that_cannot_be_read_leaves_everything_as_it_was()
    {
        Scenes.Load("Sea");
        Step();
        SceneLoad load = Scenes.Load("Torn");
        Step();
        Assert.True(load is { IsDone: true, Scene: null });
        Assert.Equal("Sea", Scenes.Active.Name);
        Assert.NotNull(Scenes.FindObject("c"));
    }

    private sealed class Traveller : Component
    {
        public string? GoesTo { get; set; }

        protected override void OnWake()
        {
            Calls.Add($"{Name} wakes");
            if (GoesTo is not null)
                Scenes.Load(GoesTo);
        }

        protected override void OnStart() => Calls.Add($"{Name} starts");
    }
}
