using Velmora.Engine.Tests;

namespace Velmora.Tests.UI;

public sealed class SceneFlowTests : EngineTest, GlobalSceneManager.SceneLoadedResponder
{
    private readonly List<string> heard = [];

    public SceneFlowTests()
    {
        var content = new ContentFolder();
        foreach (string scene in new[] { "Start", "Harbour", "Sea" })
            content.Write($"Scenes/{scene}.xml", $"<Scene><Object name='{scene}' /></Scene>");

        GlobalSceneManager.StartScene = "Start";
        Make<GlobalSceneManager>("global");
        Steps(6);
        GlobalSceneManager.RegisterResponder(this);
    }

    private static IEnumerable<string> Loaded => Scenes.Loaded.Select(scene => scene.Name).Where(name => name.Length > 0);

    void GlobalSceneManager.SceneLoadedResponder.OnSceneLoaded(string sceneName) => heard.Add($"{sceneName} is there");

    [Fact]
    public void Changes_follow_one_another_and_leave_one_scene()
    {
        Assert.Equal(["Start"], Loaded);

        GlobalSceneManager.LoadScene("Harbour", () => heard.Add("first"));
        GlobalSceneManager.LoadScene("Harbour", () => heard.Add("second"));
        GlobalSceneManager.LoadScene("Sea", () => heard.Add("third"));
        Assert.Equal("Sea", GlobalSceneManager.Instance.CurrentScene);
        Steps(12);

        Assert.Equal(["Sea"], Loaded);
        Assert.Equal("Sea", Scenes.Active.Name);
        Assert.Equal(["first", "second", "Harbour is there", "third", "Sea is there"], heard);
    }

    [Fact]
    public void Whoever_waited_for_a_scene_may_leave_it_for_the_next()
    {
        GlobalSceneManager.LoadScene("Harbour", () => GlobalSceneManager.LoadScene("Sea", () => heard.Add("called")));
        Steps(12);

        Assert.Equal(["Sea"], Loaded);
        Assert.Equal(["Harbour is there", "called", "Sea is there"], heard);
    }

    [Fact]
    public void A_call_that_fails_holds_nobody_up()
    {
        GlobalSceneManager.LoadScene("Harbour", () => throw new InvalidOperationException("The harbour is closed."));
        GlobalSceneManager.LoadScene("Sea", () => heard.Add("called"));
        Steps(12);

        Assert.Equal(["Harbour is there", "called", "Sea is there"], heard);
    }

    [Fact]
    public void Where_there_is_nothing_to_change_the_call_comes_at_once()
    {
        GlobalSceneManager.LoadScene("Start", () => heard.Add("here"));
        GlobalSceneManager.LoadScene("Nowhere", () => heard.Add("no such scene"));

        Assert.Equal(["here", "no such scene"], heard);
        Assert.Equal("Start", GlobalSceneManager.Instance.CurrentScene);
    }
}
