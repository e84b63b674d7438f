/*
 * Loads the game's title in a 414 by 736 window, opens a message dialog over it and cancels that
 * again. Pixels of the picture from before, during and after tell whether the title was dimmed and
 * came back.
 */
using Velmora.Core.Constants;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework.Managers;

namespace Velmora.WindowTests.UI;

public sealed class TitleTests : WindowTest
{
    public TitleTests()
        : base(414, 736)
    {
        GlobalSceneManager.StartScene = SceneNames.Title;
        Scenes.Load(SceneNames.Global);
        Step(45);
    }

    [WindowFact]
    public void A_dialog_dims_the_title_and_gives_it_back()
    {
        Color before = Picture[207, 500];
        Save("title");

        GlobalSceneManager.ShowMessageModal("The story starts from its first line.", "Begin again", () => { }, () => { });
        Step(20);
        Save("title-dialog");
        Assert.True(UIManager.IsActiveModal<ModalMessage>());
        Assert.True(Brightness(Picture[20, 500]) < Brightness(before) / 2);

        Click("cancel");
        Step(20);
        Assert.False(UIManager.IsShowModal<ModalMessage>());
        AssertPixel(before, 207, 500);
    }

    /// <summary>
    /// The sum leaves alpha out, so white gives 3.
    /// </summary>
    private static float Brightness(Color color) => color.R + color.G + color.B;

    /// <summary>
    /// Sends the click straight to the button's object, without the mouse. Single throws unless
    /// exactly one button has the name.
    /// </summary>
    private static void Click(string name)
    {
        Button button = Scenes.FindAll<Button>().Single(button => button.Name == name);
        EventSystem.Send<IPointerClick>(button.SceneObject, new PointerEvent(button.Layout.ScreenRect.Center));
    }
}
