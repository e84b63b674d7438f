using Velmora.Data.User;

namespace Velmora.Tests.Data.User;

public sealed class UserLocalDataTests
{
    [Fact]
    public void New_settings_are_written_in_the_form_that_devices_hold()
    {
        string expected = """
            {"LastLoginAt":0.0,"LastPopupReviewAt":0.0,"IsReviewed":false,"IsPlayed":false,"DefaultName":"","IsChoiced":false,
            "InGame":false,"InTutorial":false,"MainVolume":1.0,"BGMVolume":0.5,"VoiceVolume":1.0,"SFXVolume":0.5,
            "DialogBoxAlpha":0.699999988079071,"AutoDialogSpeed":0.5,"LangCode":null,"LangCodeFirstSelection":false,
            "LastPlayedEpisodeId":0,"LastPlayedPlovraId":0,"IsViewedBallonHelpPresent":false,"IsStoreReviewed":false,
            "endingReleaseDisplayedPlayerIds":null}
            """;

        Assert.Equal(expected.ReplaceLineEndings(""), new UserLocalData().ToJson());
    }

    [Fact]
    public void Settings_of_other_versions_keep_what_both_know()
    {
        UserLocalData settings = UserLocalData.FromJson("""{"MainVolume":0.25,"Retired":[1],"endingReleaseDisplayedPlayerIds":[12]}""")!;
        settings.AddEndingReleaseDisplayedPlayerId(12);

        Assert.Equal(0.25f, settings.MainVolume);
        Assert.Equal(0.7f, settings.DialogBoxAlpha);
        Assert.Equal([12], settings.endingReleaseDisplayedPlayerIds!);
        Assert.False(settings.IsEndingReleaseDisplayed(13));
        Assert.Null(UserLocalData.FromJson("[]"));
    }

    [Fact]
    public void Values_beyond_reason_count_as_missing()
    {
        UserLocalData settings = UserLocalData.FromJson("""{"BGMVolume":1e300,"SFXVolume":-1,"LastLoginAt":1e999,"MainVolume":0.25,"DefaultName":null}""")!;

        Assert.Equivalent(new UserLocalData { MainVolume = 0.25f }, settings, strict: true);
    }
}
