/*
 * Opens the information dialog and goes on from there to the licences. The entries for terms and
 * privacy must be hidden, as there are no web pages for them. The licence text is a product of the
 * build, so the program has to be built before this test can pass.
 */
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Tests.UI.Game;
using Velmora.UI.Dialogs;

namespace Velmora.Tests.UI;

public sealed class InformationTests : EpisodeTest
{
    [Fact]
    public void Without_pages_on_the_web_there_are_only_the_licences_which_the_build_has_written()
    {
        // Several builds may each have left a file, so the one written last is taken. If there is
        // none, MaxBy gives null and the copy throws.
        string text = Directory.GetFiles(Path.Combine(Resources.Folder, "../src/Velmora/bin"), "licences.txt", SearchOption.AllDirectories).MaxBy(File.GetLastWriteTimeUtc)!;
        File.Copy(text, ModalLicences.TextFile, overwrite: true);
        ModalInformation information = ModalInformation.Show()!;
        Steps(30);
        Assert.False(information.Terms!.IsActive || information.Privacy!.IsActive);

        Tap(information.Licences!);
        Steps(30);
        LicenceItem[] works = [.. Scenes.FindAll<LicenceItem>()];
        Assert.All(["Velmora", "Raylib-cs", "NVorbis"], name => Assert.Contains(works, work => work.Title!.Text == name));

        works[0].SceneObject.GetComponentBelow<Button>()!.Click.Raise();
        Steps(3);
        Assert.Contains("Johan Melin", works[0].Texts!.GetComponentBelow<Label>()!.Text);
    }
}
