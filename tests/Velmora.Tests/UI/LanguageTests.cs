/*
 * Checks how texts, pictures and templates follow the language of the player. The constructor
 * writes a content folder with two small languages, and the tests add the files they need before
 * anything reads them. An I18nComponent translates its unit in the first frame, and again by Load
 * or TranslateAll after LangCode has changed. Templates work without a unit: ConfigureTemplates
 * points the entries of ModalTemplateTable to the files of a language.
 */
using Velmora.Core.Constants.Templates;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.Drawing;
using Velmora.Engine.Tests;
using Velmora.Engine.UI;
using Velmora.Tests.Stories;
using Velmora.UI.Framework;
using Velmora.UI.Login;

namespace Velmora.Tests.UI;

public sealed class LanguageTests : EngineTest
{
    private readonly ContentFolder content;

    public LanguageTests()
    {
        content = new ContentFolder();
        // The order matters: "en" stands first and is therefore what remains when neither the
        // player's choice nor the device names a known language.
        content.Write("Languages/languages.json", """[{ "IsoName": "en" }, { "IsoName": "ja" }]""");
        content.Write("Languages/en.json", """{ "BUTTON_OK": "OK", "HELLO": "Hello" }""");
        // HELLO has no text here, which the test of the two labels needs.
        content.Write("Languages/ja.json", """{ "BUTTON_OK": "はい" }""");
    }

    /// <summary>
    /// In the first row the choice "ja" wins over the device's "en". In the second nothing is
    /// chosen and the device decides. In the third "xx" is not in the list, so the first language,
    /// "en", gives "OK".
    /// </summary>
    [Theory]
    [InlineData("ja", "en", "はい")]
    [InlineData(null, "ja", "はい")]
    [InlineData(null, "xx", "OK")]
    public void Texts_come_in_the_chosen_language_or_that_of_the_device_or_the_first(string? chosen, string device, string expected)
    {
        Make<UserDataManager>().UserLocal.LangCode = chosen;
        SystemLanguage.Code = device;
        Assert.Equal(expected, MasterDataManager.I18N("BUTTON_OK"));
    }

    [Fact]
    public void A_unit_is_translated_when_it_starts_and_again_from_the_same_keys()
    {
        UserLocalData settings = Make<UserDataManager>().UserLocal;
        settings.LangCode = "en";
        var unit = new SceneObject("unit", isLayout: true);
        // A part that is inactive when the unit starts must be translated as well, or it would
        // show its bare key once it appears.
        var hidden = new SceneObject("hidden", unit, isLayout: true) { IsActive = false };
        Label[] labels = [unit.AddComponent<Label>(), hidden.AddComponent<Label>()];
        labels[0].Text = "BUTTON_OK";
        labels[1].Text = "HELLO";
        // Added after the labels have their keys, because it reads them when it starts. It has to
        // remember them, as the texts are replaced and "OK" no longer tells which key it came
        // from.
        I18nComponent translation = unit.AddComponent<I18nComponent>();
        Step();
        Assert.Equal(["OK", "Hello"], labels.Select(label => label.Text));

        settings.LangCode = "ja";
        translation.Load();
        // Japanese has no HELLO, so the key itself comes back and not the "Hello" that stood there
        // before.
        Assert.Equal(["はい", "HELLO"], labels.Select(label => label.Text));
    }

    [Fact]
    public void A_page_that_was_closed_speaks_the_new_language_when_it_opens_again()
    {
        UserLocalData settings = Make<UserDataManager>().UserLocal;
        settings.LangCode = "en";
        var page = new SceneObject("page", isLayout: true);
        Label title = page.AddComponent<Label>();
        title.Text = "BUTTON_OK";
        page.AddComponent<I18nComponent>();
        Step();

        page.IsActive = false;
        settings.LangCode = "ja";
        // The page is inactive at this moment and must not miss the change. The check comes after
        // it has opened again and had a frame.
        I18nComponent.TranslateAll();
        page.IsActive = true;
        Step();
        Assert.Equal("はい", title.Text);
    }

    [Fact]
    public void Pictures_of_a_language_give_way_when_the_player_takes_another_one()
    {
        // Both pictures have the same content, which does no harm: the asserts compare the loaded
        // objects and not what they show.
        content.Write("Pictures/Logo.png", PlayableStory.Dot);
        content.Write("Custom/localized/ja/Logo.png", PlayableStory.Dot);
        content.Write("Custom/resList.xml", """
            <ArrayOfResFile>
              <ResFile><fileName>Logo</fileName><filePath>Custom/localized/ja/Logo</filePath><langCode>ja</langCode></ResFile>
            </ArrayOfResFile>
            """);
        UserLocalData settings = Make<UserDataManager>().UserLocal;
        settings.LangCode = "ja";
        var unit = new SceneObject("unit", isLayout: true);
        Image picture = new SceneObject("picture", unit, isLayout: true).AddComponent<Image>();
        // Kept for the end of the test. There is no "en" picture in the list, so the unit has to
        // return to this very sprite.
        Sprite usual = picture.Sprite = Resources.Load<Sprite>("Logo")!;
        unit.AddComponent<I18nComponent>();
        Step();
        Assert.Same(Resources.Load<Sprite>("Custom/localized/ja/Logo"), picture.Sprite);

        settings.LangCode = "en";
        I18nComponent.TranslateAll();
        // No frame lies between the call and this check, so TranslateAll must have changed the
        // picture by the time it returns.
        Assert.Same(usual, picture.Sprite);
    }

    [Fact]
    public void The_slides_of_a_description_get_their_texts()
    {
        // Replaces the English file of the constructor, so this key is the only one there.
        content.Write("Languages/en.json", """{ "KVS02_P02_DETAIL": "Two read as one." }""");
        SceneObject place = new("page", isLayout: true);
        place.AddComponent<TextSettingUI>();
        // Each object becomes the child of the one before, and place ends at "Text01". The label
        // there never gets a key, so its text can only come from TextSettingUI on the page, which
        // finds it by these names.
        foreach (string name in (string[])["SafeArea", "Middle", "Scroll View", "Viewport", "Content", "Image01", "Text01"])
            place = new SceneObject(name, place, isLayout: true);

        Label detail = place.AddComponent<Label>();
        Step();
        Assert.Equal("Two read as one.", detail.Text);
    }

    [Fact]
    public void Each_language_gets_its_own_templates_and_finds_back_to_the_usual_ones()
    {
        // The first entry holds for French only. The second names no language and holds for all,
        // so ModalInput keeps its custom path after both calls below.
        content.Write("Custom/resList.xml", """
            <ArrayOfResFile>
              <ResFile><fileName>ModalMessage</fileName><filePath>Custom/localized/fr/ModalMessage</filePath><langCode>fr</langCode></ResFile>
              <ResFile><fileName>ModalInput</fileName><filePath>Custom/ModalInput</filePath></ResFile>
            </ArrayOfResFile>
            """);

        TemplateManager.ConfigureTemplates("fr");
        Assert.Equal("Custom/localized/fr/ModalMessage", ModalTemplateTable.Message);
        Assert.Equal("Custom/ModalInput", ModalTemplateTable.Input);

        // Passing over the French entry would not be enough here, as the path from the call before
        // would remain. The table has to go back to its usual path.
        TemplateManager.ConfigureTemplates("en");
        Assert.Equal("Prefabs/Modals/ModalMessage", ModalTemplateTable.Message);
        Assert.Equal("Custom/ModalInput", ModalTemplateTable.Input);
    }
}
