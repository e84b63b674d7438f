using Velmora.Debug.Preview;

namespace Velmora.Tests.Debug;

public sealed class EditorInteractManagerTests
{
    [Theory]
    [InlineData("img/boat.png", false, "img/boat.png")]
    [InlineData("img/boat.png??", true, "img/boat.png")]
    [InlineData("?", true, "")]
    [InlineData("", false, "")]
    public void Question_marks_behind_a_name_ask_for_it_anew(string asked, bool isAnew, string name)
    {
        Assert.Equal(isAnew, EditorInteractManager.ShouldReload(ref asked));
        Assert.Equal(name, asked);
    }
}
