using Velmora.Engine.Tasks;

namespace Velmora.Engine.Tests.Objects;

public sealed class LifecycleTests : EngineTest
{
    private readonly List<string> calls = Recorder.Calls;

    public LifecycleTests() => calls.Clear();

    [Fact]
    public void A_frame_runs_in_its_fixed_order()
    {
        var recorder = Make<Recorder>("a");
        recorder.FrameAction = () =>
        {
            recorder.FrameAction = null;
            recorder.CallLater("Later");
            recorder.StartTask(ThenEndOfFrame());
        };

        Step();

        Assert.Equal(["a wake", "a enabled", "a start", "a frame", "first step", "later", "a late", "end of frame"], calls);

        System.Collections.IEnumerator ThenEndOfFrame()
        {
            calls.Add("first step");
            yield return Wait.EndOfFrame;
            calls.Add("end of frame");
        }
    }

    [Fact]
    public void A_built_tree_wakes_parents_first_when_all_of_it_is_there()
    {
        var parent = SceneObject.CreateDetached("parent");
        var child = SceneObject.CreateDetached("child");
        parent.AddComponent(new Recorder { WakeAction = () => Assert.NotNull(Scenes.FindObject("child")) });
        child.AddComponent<Recorder>();
        child.SetParent(parent);
        Assert.Empty(calls);

        Scenes.Active.Add(parent);

        Assert.Equal(["parent wake", "parent enabled", "child wake", "child enabled"], calls);
    }

    [Fact]
    public void An_inactive_object_sleeps_until_its_first_activation()
    {
        var node = new SceneObject("a") { IsActive = false };
        node.AddComponent<Recorder>();
        Step();
        Assert.Empty(calls);

        node.IsActive = true;
        node.IsActive = false;
        node.IsActive = true;

        Assert.Equal(["a wake", "a enabled", "a disabled", "a enabled"], calls);
    }

    [Fact]
    public void What_wakes_after_the_first_starts_is_started_before_it_is_drawn()
    {
        Make<Recorder>("a").LateAction = () => Make<Recorder>("b");
        Step();
        Assert.Equal("b start", calls[^1]);
    }

    [Fact]
    public void Components_hear_of_a_hidden_window_and_game_time_stands_still_until_it_is_back()
    {
        Make<Recorder>("a");
        Backend.IsPaused = true;
        Step();
        double time = Clock.Time;
        Steps(3);
        Assert.Equal(time, Clock.Time);

        Backend.IsPaused = false;
        Steps(2);
        Assert.Equal(time + Frame, Clock.Time);
        Assert.Equal(["a pause", "a resume"], calls.Where(call => call is "a pause" or "a resume"));
    }

    [Fact]
    public void An_object_may_destroy_itself_in_its_own_frame_and_is_gone_at_once()
    {
        var recorder = Make<Recorder>("a");
        recorder.FrameAction = () =>
        {
            recorder.SceneObject.Destroy();
            recorder.SceneObject.Destroy();
            Assert.Null(recorder.Alive());
            Assert.Null(Scenes.Find<Recorder>());
            Assert.Null(Scenes.FindObject("a"));
        };

        Step();
        Step();

        Assert.Equal(["a wake", "a enabled", "a start", "a frame", "a disabled", "a destroyed"], calls);
        Assert.Empty(Scenes.Active.Roots);
    }

    [Fact]
    public void A_component_that_destroys_itself_while_waking_never_starts_but_its_object_stays()
    {
        var node = new SceneObject("a");
        var recorder = new Recorder();
        recorder.WakeAction = () => recorder.Destroy();
        node.AddComponent(recorder);
        Step();

        Assert.Equal(["a wake", "a destroyed"], calls);
        Assert.NotNull(Scenes.FindObject("a"));
        Assert.Empty(node.Components);
    }

    [Fact]
    public void Destroying_children_empties_the_parent_in_the_same_call()
    {
        var parent = new SceneObject("parent");
        Make<Recorder>("child", parent);
        parent.DestroyChildren();

        Assert.Empty(parent.Children);
        Assert.Equal("child disabled", calls[^1]);
        Step();
        Assert.Equal("child destroyed", calls[^1]);
    }

    [Fact]
    public void A_delayed_destruction_waits_for_game_time()
    {
        var node = new SceneObject("a");
        node.Destroy(2.5f * Frame);
        Steps(2);
        Assert.NotNull(node.Alive());
        Step();
        Assert.Null(node.Alive());
    }

    [Fact]
    public void An_exception_ends_only_the_call_it_came_from()
    {
        var broken = Make<Recorder>("broken");
        broken.FrameAction = () => throw new InvalidOperationException("on purpose");
        Make<Recorder>("whole");
        Step();
        Assert.Contains("whole frame", calls);
        Assert.Contains("broken late", calls);
    }

    [Fact]
    public void An_object_cannot_hang_below_itself()
    {
        var parent = new SceneObject("parent");
        var child = new SceneObject("child", parent);
        Assert.Throws<InvalidOperationException>(() => parent.SetParent(child));
        Assert.Equal([parent], Scenes.Active.Roots);
    }

    [Fact]
    public void Search_finds_exact_names_depth_first_and_paths_with_blanks()
    {
        var root = new SceneObject("root");
        var hidden = new SceneObject("hidden", root) { IsActive = false };
        var deep = new SceneObject("Title text", hidden);
        var shallow = new SceneObject("Title text", root);

        Assert.Same(deep, root.Find("Title text"));
        Assert.Same(shallow, root.Find("Title text", includeInactive: false));
        Assert.Same(deep, root.FindPath("hidden/Title text"));
        Assert.Null(root.FindPath("Title text/hidden"));
        Assert.Same(root, root.Find("root"));
    }

    private sealed class Recorder : Component
    {
        public static List<string> Calls { get; } = [];

        public Action? WakeAction { get; set; }

        public Action? FrameAction { get; set; }

        public Action? LateAction { get; set; }

        protected override void OnWake() => Note("wake", WakeAction);

        protected override void OnEnabled() => Note("enabled");

        protected override void OnStart() => Note("start");

        protected override void OnFrame() => Note("frame", FrameAction);

        protected override void OnLateFrame() => Note("late", LateAction);

        protected override void OnAppPause(bool isPaused) => Note(isPaused ? "pause" : "resume");

        protected override void OnDisabled() => Note("disabled");

        protected override void OnDestroyed() => Note("destroyed");

        private void Later() => Calls.Add("later");

        private void Note(string call, Action? action = null)
        {
            Calls.Add($"{Name} {call}");
            action?.Invoke();
        }
    }
}
