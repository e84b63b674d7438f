using Velmora.Engine.UI.Controls;
using Velmora.UI.Framework;

namespace Velmora.Tests.UI;

public sealed class UnitTests : InterfaceTest
{
    private sealed class Page : HXUIWindow
    {
        public List<string> Calls { get; } = [];

        public override void Initialize(UIParameters? parameters, Action<UIParameters>? onResult)
        {
            base.Initialize(parameters, onResult);
            Calls.Add("initialize");
        }

        public override void Open()
        {
            base.Open();
            Calls.Add("open");
        }

        public override void Init() => Calls.Add("init");

        public override void ExecuteAfterOneFrame() => Calls.Add("a frame later");

        public void OnSound(bool isOn) => Calls.Add($"sound {isOn}");

        private void Leave() => Calls.Add("leave");
    }

    [Fact]
    public void A_unit_opens_in_one_order_even_if_it_is_hidden_meanwhile()
    {
        Page page = MakeUnit<Page>();
        HXUIManager.InitialiseUI(page, null, null);
        Assert.Equal(["initialize", "open", "init"], page.Calls);

        page.Hide();
        Step();
        Assert.Equal("a frame later", page.Calls[^1]);

        HXUIManager.InitialiseUI(page, null, null);
        page.SceneObject.Destroy();
        Steps(2);
        Assert.Equal("init", page.Calls[^1]);
    }

    [Fact]
    public void Controls_call_the_operations_that_they_are_named_after()
    {
        Page page = MakeUnit<Page>();
        Button button = Add<Button>(page, "BtnLeave");
        Toggle toggle = Add<Toggle>(page, "TogOnSound");
        page.GenericBtnsMap();
        page.GenericTogBtnsMap();

        button.Click.Raise();
        toggle.IsChecked = true;
        Assert.Equal(["sound True"], page.Calls);

        Step();
        Assert.Equal(["sound True", "leave"], page.Calls);
    }

    [Fact]
    public void Whoever_opened_a_unit_hears_first_of_its_end_and_whoever_hid_it_hears_each_time()
    {
        List<string> heard = [];
        UIParameters parameters = [];
        Page page = MakeUnit<Page>();
        page.Initialize(parameters, given => heard.Add($"result {ReferenceEquals(given, parameters)}"));

        page.Hide(() => heard.Add("hidden"));
        page.Hide();

        Assert.Equal(["result True", "hidden", "result True", "hidden"], heard);
    }

    private static T Add<T>(HXUIBase unit, string name)
        where T : Component, new() => new SceneObject(name, unit.SceneObject, isLayout: true).AddComponent<T>();
}
