using Velmora.Core.Configuration;
using Velmora.Data.Master;
using Velmora.Engine.Tests;
using Velmora.Server.Transport;
using Velmora.UI.Matching;

namespace Velmora.Tests.UI.Matching;

public sealed class InvitationTests : EngineTest
{
    private const string Code = "k3v9-2mqp-7xtd-r8wz";

    [Fact]
    public void A_friend_hears_a_line_for_each_system_with_the_address_of_now()
    {
        Make<MasterDataManager>();
        ServerAccess.Invite($"127.0.0.1:8443/{Code}");
        Assert.True(ServerAccess.HasNoNetwork);
        Assert.DoesNotContain(Code, Invitation.Write());

        ServerAccess.Invite($"192.168.1.20:8443/{Code}");
        ServerAccess.Invite($"10.0.0.7:8443/{Code}");
        Assert.False(ServerAccess.HasNoNetwork);
        Assert.Contains($"\n./play.sh --server 10.0.0.7:8443/{Code}\n", Invitation.Write());
        Assert.EndsWith($"\ndotnet run --project src/Velmora -- --server 10.0.0.7:8443/{Code}", Invitation.Write());
    }

    [Fact]
    public void From_a_published_game_the_friend_hears_of_its_programs_and_the_hosts_story()
    {
        Resources.Folder = Path.Combine(AppContext.BaseDirectory, "content");
        MVPConfigAsset.ChosenStory = "my.first.story";
        ServerAccess.Invite($"10.0.0.7:8443/{Code}");
        Assert.Contains($"\n.\\Velmora.exe --server 10.0.0.7:8443/{Code} --story my.first.story\n", Invitation.Command);
        Assert.EndsWith($"\n./Velmora --server 10.0.0.7:8443/{Code} --story my.first.story", Invitation.Command);
    }
}
