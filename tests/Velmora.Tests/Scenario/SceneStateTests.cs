using Velmora.Engine.Tests;
using Velmora.Scenario;

namespace Velmora.Tests.Scenario;

public sealed class SceneStateTests : EngineTest
{
    private readonly List<string> calls = [];

    public sealed class Sky : SceneStateManager.ModuleState
    {
        public string color = "";

        public float height;

        public string GetKey() => "sky";
    }

    public sealed class Sea : SceneStateManager.ModuleState
    {
        public string GetKey() => "sea";
    }

    private sealed class Module(string name, int order, List<string> calls) : SceneStateManager.StateModule
    {
        public bool IsMoving { get; set; }

        public void Init() => calls.Add($"{name} init");

        public bool IsReady() => !IsMoving;

        public int GetOrder() => order;

        public void ApplyState(CommandEngine engine, SceneState target, SceneState applied)
        {
            Sky sky = target.GetPermanent<Sky>();
            calls.Add($"{name} {applied.GetPermanent<Sky>().color}>{sky.color}!{target.GetImmediate<Sky>().color}");

            if (order > 0)
                applied.GetPermanent<Sky>().color = sky.color;
        }

        public void StateFromJSON(string json, SceneState state)
        {
            state.Permanent.FromJson<Sky>(json);
            state.Immediate.FromJson<Sky>(json);
        }
    }

    private Module Register(string name, int order)
    {
        var module = new Module(name, order, calls);
        SceneStateManager.RegisterModule(module);
        return module;
    }

    [Fact]
    public void A_state_is_applied_module_by_module_in_their_order()
    {
        Module camera = Register("camera", 1000);
        Register("a", 0);
        Register("b", 0);
        SceneStateManager.RegisterModule(camera);
        Assert.Equal(["camera init", "a init", "b init"], calls);

        SceneStateManager.GetState().GetPermanent<Sky>().color = "red";
        SceneStateManager.GetState().GetImmediate<Sky>().color = "flash";
        SceneStateManager.RequestApply();
        calls.Clear();
        var engine = Make<CommandEngine>();
        SceneStateManager.ApplyState(engine);
        Assert.Equal(["a >red!flash", "b >red!flash", "camera >red!flash"], calls);
        Assert.False(SceneStateManager.IsApplyRequested);

        calls.Clear();
        SceneStateManager.ReapplyState(engine);
        Assert.Equal(["a red>!", "b red>!", "camera red>!", "a >red!", "b >red!", "camera >red!"], calls);

        Assert.False(SceneStateManager.Busy());
        camera.IsMoving = true;
        Assert.True(SceneStateManager.Busy());
    }

    [Fact]
    public void Without_an_engine_nothing_shows_but_what_happens_once_is_over()
    {
        Register("a", 0);
        calls.Clear();
        SceneStateManager.GetState().GetImmediate<Sky>().color = "flash";
        SceneStateManager.RequestApply();

        SceneStateManager.ApplyState(null);

        Assert.Empty(calls);
        Assert.True(SceneStateManager.IsApplyRequested);
        Assert.Equal("", SceneStateManager.GetState().GetImmediate<Sky>().color);
    }

    [Fact]
    public void A_state_can_be_written_and_read_as_text()
    {
        Register("a", 0);
        var state = new SceneState();
        Assert.Equal("""{"permanent":{},"immediate":{}}""", state.ToJson());

        state.GetPermanent<Sea>();
        state.GetPermanent<Sky>().color = "red";
        state.GetPermanent<Sky>().height = 2;
        Assert.Equal("""{"permanent":{"sea":{},"sky":{"color":"red","height":2.0}},"immediate":{}}""", state.ToJson());

        var copy = new SceneState();
        copy.GetImmediate<Sky>().color = "flash";
        copy.FromJson(state.ToJson());
        copy.FromJson("""{"other":{}}""");
        Assert.Equal(("red", "flash"), (copy.GetPermanent<Sky>().color, copy.GetImmediate<Sky>().color));
        Assert.ThrowsAny<Exception>(() => copy.FromJson("[]"));
    }
}
