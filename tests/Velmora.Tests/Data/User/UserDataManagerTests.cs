using Velmora.Data.User;
using Velmora.Engine.Tests;
using Velmora.Wire;

namespace Velmora.Tests.Data.User;

public sealed class UserDataManagerTests : EngineTest
{
    [Fact]
    public void Settings_last_from_one_run_to_the_next_and_survive_a_damaged_file()
    {
        UserDataManager manager = Make<UserDataManager>();
        Assert.Equal(0.5f, manager.UserLocal.BGMVolume);
        manager.UserLocal.BGMVolume = 0.2f;
        manager.SaveUserLocalData();

        manager.LoadUserLocalData();
        Assert.Equal(0.2f, manager.UserLocal.BGMVolume);

        File.WriteAllText(UserDataManager.UserLocalDataPath, """{"BGMVolume":""");
        manager.LoadUserLocalData();
        Assert.Equal(0.5f, manager.UserLocal.BGMVolume);
        Assert.True(File.Exists(UserDataManager.UserLocalDataPath + ".broken"));

        UserDataManager.DeleteUserData();
        Assert.False(Directory.Exists(UserDataManager.UserDataRootPath));
    }

    [Fact]
    public void An_account_is_replaced_whole_and_its_numbers_last()
    {
        UserDataManager manager = Make<UserDataManager>();
        manager.ResponseUserStatusRequest(WireValue.Map(("ruby", 15), ("ticket", 2), ("matching_identifier", "ada")));
        Assert.Throws<FormatException>(() => manager.ResponseUserStatusRequest(WireValue.Map(("ruby", WireValue.Nil))));
        Assert.Equal((15, 2, "ada"), (manager.UserStatus.Ruby, manager.UserStatus.Ticket, manager.UserStatus.MatchingIdentifier));

        manager.ResponseUserStatusRequest(WireValue.Map(("ruby", 5)));
        manager.LoadUserStatusData();
        Assert.Equal((5, 0), (manager.UserStatus.Ruby, manager.UserStatus.Ticket));
        UserDataManager.DeleteUserData();
    }

    [Fact]
    public void Places_of_two_players_are_told_apart_by_the_account()
    {
        static WireValue Place(string player, string figure) => WireValue.Map(("matching_identifier", player), ("chara_resource_id", figure));
        UserDataManager manager = Make<UserDataManager>();
        manager.UserStatus.MatchingIdentifier = "ada";

        manager.ResponseUserScenarioSaveDataIndividual(WireValue.List([Place("ada", "sefa,coat"), Place("bob", "orrin")]));
        manager.ResponseUserScenarioSaveDataIndividual(WireValue.List([Place("bob", "mira")]));

        Assert.Equal("sefa", manager.UserScenarioSaveDataIndividual!.GetCharacter());
        Assert.Equal("mira", manager.PartnerUserScenarioSaveDataIndividual!.GetCharacter());

        // Who reads another story alone meets the figure of the friend as anybody else.
        AppUtility.IsSolo = false;
        Assert.Equal("blue", manager.GetNamePlateColor("mira", "Mira"));
        AppUtility.IsSolo = true;
        Assert.Equal("gray", manager.GetNamePlateColor("mira", "Mira"));
    }

    [Fact]
    public void One_countdown_asks_for_the_free_ticket_and_never_without_a_pause()
    {
        UserDataManager manager = Make<UserDataManager>();
        int asked = 0;
        int announced = 0;
        manager.OnTicketExpected += () => announced++;
        manager.OnTicketDue += () =>
        {
            asked++;
            manager.ActivateTicketRefillTimer();
        };
        manager.ActivateAllTimer();
        manager.ActivateAllTimer();
        Steps(64);
        Assert.Equal(0, asked);

        // For the server its time has not come yet.
        manager.UserStatus.FreeTicketTimeStamp = 1;
        Steps(64 * 59);
        Assert.Equal(1, asked);
        Steps(64 * 3);
        Assert.Equal(2, asked);
        Assert.Equal(1, announced);

        manager.UserStatus.FreeTicketTimeStamp = 2;
        Steps(64);
        Assert.Equal(3, asked);
    }
}
