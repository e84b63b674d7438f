using Velmora.Tests.Stories;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Login;

namespace Velmora.Tests.UI.Pages;

public sealed class NamePageTests : PlayTest
{
    [Fact]
    public void The_page_says_when_a_name_is_full_and_takes_none_that_is_empty()
    {
        OpenTitle();
        Steps(64);
        UIManager.ChangeWindow("Windows/InputNamePage");
        Reader.WaitUntil(() => Scenes.Find<InputNamePageWindow>() is not null);
        Steps(64);
        InputNamePageWindow page = Scenes.Find<InputNamePageWindow>()!;
        string explanation = page.Note!.Text;

        page.InputField!.Text = "";
        Assert.False(page.OkButton!.Interactable);

        Backend.Next.Text = new string('a', GameManager.LongestName + 1);
        Step();
        Backend.Next.Text = "";
        Assert.NotEqual(explanation, page.Note.Text);
        Assert.True(page.OkButton.Interactable);
    }
}
