using Velmora.Core.Constants;
using Velmora.Data.Master;
using Velmora.Engine.Tests;
using Velmora.Engine.UI;
using Velmora.UI.Endings;
using Velmora.UI.Framework.Managers;

namespace Velmora.Tests.UI.Pages;

public sealed class EndingTutorialTests : EngineTest
{
    [Theory]
    [InlineData(true, "SS")]
    [InlineData(false, "GS")]
    public void Who_reads_alone_and_who_reads_with_a_friend_are_told_of_endings_each_in_their_own_words(bool isSolo, string kind)
    {
        GlobalSceneManager.StartScene = SceneNames.Title;
        Scenes.Load(SceneNames.Global);
        Steps(64);
        GameManager.Instance.SetPackageName("story", isSolo);
        UIManager.ChangeWindow("Windows/EndingTutorialPage");
        Steps(4);

        string[] words = [.. Scenes.Find<EndingTutorialPageWindow>()!.SceneObject.GetComponentsBelow<Label>().Select(label => label.Text)];
        Assert.Contains(MasterDataManager.I18N($"KVS15_ENDING_TUTORIAL_{kind}_TITLE"), words);
        Assert.Contains(MasterDataManager.I18N($"KVS15_ENDING_TUTORIAL_{kind}_DESCRIPTION"), words);
    }
}
