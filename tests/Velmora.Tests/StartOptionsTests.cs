namespace Velmora.Tests;

public sealed class StartOptionsTests
{
    [Theory]
    [InlineData("player")]
    [InlineData(null)]
    public void Each_story_and_the_developers_game_have_folders_of_their_own(string? folder)
    {
        var everyday = new StartOptions { UserFolder = folder };
        StartOptions[] starts = [everyday, everyday with { Story = "one" }, everyday with { Story = "two" }, everyday with { IsDeveloper = true }];

        Assert.Equal(folder, everyday.PlayersFolder);
        Assert.Equal(starts.Length, starts.Select(start => start.PlayersFolder ?? start.AppName).Distinct().Count());
    }

    [Fact]
    public void The_short_name_of_the_players_home_is_known_where_the_shell_leaves_it_as_it_is()
    {
        string home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        Assert.Equal(Path.Combine(home, "second-player"), StartOptions.Read(["--user-folder=~/second-player"]).UserFolder);
        Assert.Equal(Path.Combine(home, "second-player"), StartOptions.Read([$"--user-folder=~{Path.DirectorySeparatorChar}second-player"]).UserFolder);
        Assert.Equal(home, StartOptions.Read(["--user-folder=~"]).UserFolder);
    }

    [Fact]
    public void What_was_said_can_be_said_again_from_any_folder()
    {
        string[] said = ["--size", "600x800", "--user-folder", Path.GetFullPath("my games/second")];
        Assert.Equal(said, StartOptions.Read(["--size=600x800", "--user-folder", "my games/second"]).AllOptions);
    }

    [Fact]
    public void A_story_at_a_friends_need_not_lie_beside_the_game()
    {
        const string Friend = "192.168.1.20:8443/k3v9-2mqp-7xtd-r8wz";
        Assert.Equal("story.at.friends", StartOptions.Read(["--story", "story.at.friends", "--server", Friend]).Story);
        Assert.Throws<StartException>(() => StartOptions.Read(["--story", "story.at.friends"]));
        Assert.Throws<StartException>(() => StartOptions.Read(["--server", Friend, "--story", "../story.at.friends"]));
    }
}
