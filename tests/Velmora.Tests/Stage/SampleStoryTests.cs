using Velmora.Data.Resources;
using Velmora.Stage;
using Velmora.Stage.Layout;

namespace Velmora.Tests.Stage;

public sealed class SampleStoryTests : StageTest
{
    [Fact]
    public void Everything_in_the_layout_of_the_sample_story_can_be_put_on_stage()
    {
        List<string> complaints = [];
        Log.Written += entry =>
        {
            if (entry.Kind is not LogKind.Info)
                complaints.Add(entry.Message);
        };
        ResourceProvider.Provider = new StoryFolder(Path.Combine(Resources.Folder, "..", "stories", "last-lamp"));
        Assert.True(CanvasManager.Load("stage/layout.xml"));

        foreach (CanvasData.Node node in CanvasManager.Document!.GetNodes().ToArray())
        {
            foreach ((string variable, List<string> choices) in node.GetVars().Prepend(new("", [""])))
            {
                foreach (string choice in choices)
                {
                    CanvasManager.AddObject(node.id, node.id);
                    CanvasManager.SetObjectVar(node.id, variable, choice);
                    Step();
                }
            }

            CanvasManager.RemoveObject(node.id);
        }

        Step();
        Assert.Empty(complaints);
    }

    private sealed class StoryFolder(string path) : ResourceProvider
    {
        protected override byte[]? Load(string name)
        {
            string file = Path.Combine(path, name);
            return File.Exists(file) ? File.ReadAllBytes(file) : null;
        }
    }
}
