/*
 * Checks how MasterDataManager takes in server answers, keeps them on disk and serves prices,
 * constants, texts, editions and story lists from them. A test feeds WireValue answers to the
 * Response methods and then asks the getters. Restart replaces both managers, so what is known
 * afterwards has come from files or from the game itself. Since those files outlive a test, the
 * cleanup deletes the user data and the cache folder.
 */
using Velmora.Core.Util.Files;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.Tests;
using Velmora.Wire;

namespace Velmora.Tests.Data.Master;

public sealed class MasterDataManagerTests : EngineTest, IDisposable
{
    /// <summary>
    /// The values are text, as the getters expect. The blank in " 12" and the "x" are there to test
    /// parsing.
    /// </summary>
    private static readonly WireValue Constants = WireValue.Map(("constants_version", "7"), ("max_name_size", " 12"), ("app_open_timeout", "0.5"), ("free", "x"));

    public MasterDataManagerTests()
    {
        Make<UserDataManager>();
        Make<MasterDataManager>();
    }

    /// <summary>The next test must not speak this one's language.</summary>
    void IDisposable.Dispose()
    {
        UserDataManager.DeleteUserData();
        FileUtility.DeleteDirectory(FileIOManager.TemporaryCachePath);
        // This calls the inherited method and not itself, because an explicit interface
        // implementation cannot be reached by its plain name.
        Dispose();
    }

    /// <summary>
    /// Looked up on each use, because Restart puts a new manager in place of the old one.
    /// </summary>
    private static MasterDataManager Master => MasterDataManager.Instance;

    /// <summary>
    /// The package leads to a story id and the id to the product: story.two is story 2, whose lamp
    /// costs 7. Both products share the name "lamp", so the name alone cannot decide.
    /// </summary>
    [Theory]
    [InlineData("story.one", 5)]
    [InlineData("story.two", 7)]
    public void What_two_stories_call_by_one_name_has_the_price_of_the_chosen_one(string package, int price)
    {
        Master.SetPlovraMasterData(new() { PlovraId = 1, PackageName = "story.one" });
        Master.SetPlovraMasterData(new() { PlovraId = 2, PackageName = "story.two" });
        Master.ResponseLocalProductList(WireValue.List([Lamp(id: 11, story: 1, rubies: 5), Lamp(id: 12, story: 2, rubies: 7)]));
        AppUtility.ChosenPackage = package;
        Assert.Equal(price, MasterDataManager.GetLocalProduct(1, "lamp")!.Rubies);
    }

    [Fact]
    public void What_the_author_has_taken_out_of_the_data_file_while_somebody_reads_costs_nothing()
    {
        Master.ResponseLocalProductList(WireValue.List([Lamp(id: 11, story: 1, rubies: 5)]));
        // A new list replaces the old one whole, so the lamp is gone, and asking for it gives null
        // instead of an error.
        Master.ResponseLocalProductList(WireValue.List(Array.Empty<WireValue>()));
        Assert.Null(MasterDataManager.GetLocalProduct(1, "lamp"));
    }

    [Fact]
    public void Constants_last_until_the_next_run_and_a_damaged_file_of_them_does_not()
    {
        Master.ResponseConstantList(Constants);
        // An empty answer does not wipe the constants already known.
        Master.ResponseConstantList(WireValue.Map());
        Restart();
        // The text " 12" is read in spite of its blank, while "x" further down is no number and
        // gives the caller's default.
        Assert.Equal(12, MasterDataManager.GetIntConstant("max_name_size", 10));
        Assert.Equal(0.5, MasterDataManager.GetDoubleConstant("app_open_timeout", 1));
        Assert.Equal(3, MasterDataManager.GetIntConstant("free", 3));

        // The version is a number here where text is expected. That spoils the whole file, which
        // is deleted, and not just the one entry.
        File.WriteAllText(MasterDataManager.ConstantsPath, """{ "max_name_size": "12", "constants_version": 7 }""");
        Restart();
        Assert.Equal("", MasterDataManager.GetStringConstant("constants_version", ""));
        Assert.False(File.Exists(MasterDataManager.ConstantsPath));
    }

    [Fact]
    public void An_answer_that_cannot_be_read_leaves_what_was_known()
    {
        Master.ResponseConstantList(Constants);
        Master.ResponseI18NList(Texts(1, ("HELLO", "Hello")));

        // The first entry is good and the second is not. An answer has to be read to its end
        // before any of it is applied, or 5 would replace the 12 checked below.
        Assert.Throws<FormatException>(() => Master.ResponseConstantList(WireValue.Map(("max_name_size", "5"), ("free", 3))));
        Assert.Throws<FormatException>(() => Master.ResponseI18NList(Texts(1, ("HELLO", "Hi"), ("BYE", WireValue.Nil))));
        Assert.Throws<FormatException>(() => Master.ResponseLanguageList(WireValue.List([Language(1, "en", "1"), 3])));

        Assert.Equal(12, MasterDataManager.GetIntConstant("max_name_size", 10));
        Assert.Equal("Hello", MasterDataManager.I18N("HELLO", 1));
    }

    /// <summary>
    /// The four keys of Say show where a text can come from: the server alone, the server over the
    /// game's own, the game alone, and nowhere, which gives back the key. The saved texts carry
    /// version 3 and count as current as long as the language list names the same version.
    /// </summary>
    [Fact]
    public void Texts_come_from_the_server_and_those_that_it_lacks_from_the_game()
    {
        Master.ResponseLanguageList(WireValue.List([Language(1, "en", "1"), Language(2, "ja", "3")]));
        // The list names the language, but none of its texts have been saved yet.
        Assert.False(Master.LoadLocalI18n(2));
        Master.ResponseI18NList(Texts(2, ("HELLO", " こんにちは "), ("TITLE_BEGIN", "開始")));
        UserDataManager.Instance.ResponseUserStatusRequest(WireValue.Map(("lang", 2)));
        Assert.Equal(("こんにちは", "開始", "キャンセル", "NOBODY_KNOWS"), Say());
        Assert.True(Master.LoadLocalI18n(2));

        // The next run speaks the language before the server has said anything, and may be that of a newer game.
        Restart();
        // Until the language list arrives, the game's own text for TITLE_BEGIN goes before the
        // saved one, while HELLO, which the game lacks, already comes from the file.
        Assert.Equal(("こんにちは", "はじめる", "キャンセル", "NOBODY_KNOWS"), Say());
        Master.ResponseLanguageList(WireValue.List([Language(2, "ja", "3")]));
        Assert.True(Master.LoadLocalI18n(2));
        Assert.Equal(("こんにちは", "開始", "キャンセル", "NOBODY_KNOWS"), Say());

        // Version 4 makes the saved texts of version 3 out of date, so they are no longer loaded.
        Master.ResponseLanguageList(WireValue.List([Language(2, "ja", "4")]));
        Assert.False(Master.LoadLocalI18n(2));
        File.WriteAllText(MasterDataManager.ToI18nMasterPath(2)!, "damaged");
        Assert.False(Master.LoadI18nMaster(2));
        Assert.False(File.Exists(MasterDataManager.ToI18nMasterPath(2)));

        static (string, string, string, string) Say() => (
            MasterDataManager.I18N("HELLO"), MasterDataManager.I18N("TITLE_BEGIN"), MasterDataManager.I18N("BUTTON_CANCEL"), MasterDataManager.I18N("NOBODY_KNOWS"));
    }

    /// <summary>
    /// Editions 3 and 5 exist. A serial of 7 lies above the newest and falls back to 5, but 4 lies
    /// between them and finds nothing.
    /// </summary>
    [Theory]
    [InlineData(5, 5)]
    [InlineData(7, 5)]
    [InlineData(3, 3)]
    [InlineData(4, null)]
    public void A_story_has_the_edition_of_a_save_or_the_newest_for_one_from_the_future(int serial, int? found)
    {
        PlovraMasterData story = PlovraMasterData.Unpack(WireValue.Map(("manifest_list", WireValue.List(
            [WireValue.Map(("serial", 3)), WireValue.Map(("serial", 5), ("key", "k"))]))));

        Assert.Equal(found, story.GetManifestData(serial)?.serial);
    }

    [Fact]
    public void The_story_played_last_leads_the_first_page()
    {
        static WireValue Banner(int story) => WireValue.Map(("pv", story), ("ep", 0), ("thumb", 3));
        Master.ResponsePlovraList(WireValue.Map(("plovra_group", WireValue.List(
            [WireValue.Map(("name", "VELMORA_TITLE"), ("banner_list", WireValue.List([Banner(1), Banner(2)])))]))));

        // Story 2 moves from second place to the front, giving 2, 1. Story 9 is not in the list
        // and is added in front.
        Master.PutTopToVelmora(2);
        Master.PutTopToVelmora(9);

        Assert.Equal([9, 2, 1], Master.TopPlovraList[0].BannerList.Select(banner => banner["plovra_id"]));
    }

    private static WireValue Language(int id, string iso, string version) =>
        WireValue.Map(("id", id), ("title", iso), ("version", version), ("iso", iso));

    /// <summary>
    /// Each text travels as a pair of key and value. The version is fixed at 3, which tests match
    /// or miss through Language.
    /// </summary>
    private static WireValue Texts(int language, params (string Key, WireValue Text)[] texts) => WireValue.Map(
        ("language_id", language),
        ("version", "3"),
        ("i18n", WireValue.List(texts.Select(text => WireValue.List([text.Key, text.Text])))));

    /// <summary>
    /// Both managers go, so nothing held in their fields reaches the next run. The user data is
    /// made again first, as in the constructor.
    /// </summary>
    private void Restart()
    {
        Step();
        Master.SceneObject.Destroy();
        UserDataManager.Instance.SceneObject.Destroy();
        Step();
        Make<UserDataManager>();
        Make<MasterDataManager>();
        Step();
    }

    /// <summary>
    /// The record is a list without names, so the place of each value matters: the id is first, the
    /// story fourth and the rubies seventh.
    /// </summary>
    private static WireValue Lamp(int id, int story, int rubies) => WireValue.List([id, "lamp", 1, story, 1, 0, rubies, 0, 0]);
}
