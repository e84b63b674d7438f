using Velmora.Data.User;
using Velmora.Engine.Tests;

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
}
