using Velmora.Tests.Stories;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Login;

namespace Velmora.Tests.UI.Pages;

public sealed class NamePageTests : PlayTest
{
    [Fact]
    public void Who_has_looked_into_the_menu_goes_on_writing()
    {
        InputNamePageWindow page = OpenPage();
        LookIntoMenu();
        Write("Zo");
        Assert.Equal("Zo", page.InputField!.Text);

        LookIntoMenu();
        Write("e");
        Assert.Equal("Zoe", page.InputField.Text);
    }

    [Fact]
    public void What_is_typed_while_the_menu_closes_comes_into_the_name()
    {
        InputNamePageWindow page = OpenPage();
        Reader.Press("Menu");
        Steps(64);
        Write("lost");
        Reader.Press("Close");
        foreach (char letter in "Jo A")
            Write(letter.ToString());

        Steps(64);
        Write("nn");
        Assert.Equal("Jo Ann", page.InputField!.Text);
    }

    [Fact]
    public void The_page_says_when_a_name_is_full_and_takes_none_that_is_empty()
    {
        InputNamePageWindow page = OpenPage();
        string explanation = page.Note!.Text;

        page.InputField!.Text = "";
        Assert.False(page.OkButton!.Interactable);

        Write(new string('a', GameManager.LongestName + 1));
        Assert.NotEqual(explanation, page.Note.Text);
        Assert.True(page.OkButton.Interactable);
    }

    private InputNamePageWindow OpenPage()
    {
        OpenTitle();
        Steps(64);
        UIManager.ChangeWindow("Windows/InputNamePage");
        Reader.WaitUntil(() => Scenes.Find<InputNamePageWindow>() is not null);
        Steps(64);
        return Scenes.Find<InputNamePageWindow>()!;
    }

    private void LookIntoMenu()
    {
        Reader.Press("Menu");
        Steps(64);
        Reader.Press("Close");
        Steps(64);
    }

    private void Write(string text)
    {
        Backend.Next.Text = text;
        Step();
        Backend.Next.Text = "";
    }
}
