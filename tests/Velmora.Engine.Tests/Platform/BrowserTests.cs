/*
 * Checks which addresses Browser.Open passes to its opener, and how CommandFor builds the command
 * for one. The opener is static state that a test replaces with its own, so Dispose calls
 * Browser.Reset after each case.
 */
using Velmora.Engine.Platform;

namespace Velmora.Engine.Tests.Platform;

public sealed class BrowserTests : IDisposable
{
    public void Dispose() => Browser.Reset();

    [Theory]
    [InlineData("https://example.org/store?id=a b&c=\"d\"", true)]
    [InlineData("HTTP://example.org", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("javascript:alert(1)", false)]
    [InlineData("market://details?id=a", false)]
    [InlineData("/usr/bin/true", false)]
    [InlineData("--help", false)]
    [InlineData("", false)]
    public void Only_absolute_web_addresses_leave_the_game(string address, bool isOpened)
    {
        Uri? opened = null;
        Browser.Opener = uri =>
        {
            opened = uri;
            return true;
        };

        // The replaced opener returns true, so a refused address shows twice: Open gives false,
        // and opened stays null because the opener was not called.
        Assert.Equal(isOpened, Browser.Open(address));
        Assert.Equal(isOpened, opened is not null);
    }

    [FactOn("Linux macOS", "On Windows no command opens an address, but the system itself.")]
    public void The_address_is_one_argument_and_no_shell_reads_it()
    {
        var command = Browser.CommandFor(new Uri("https://example.org/?a=$(id);b c&d"));

        // Uri escapes the space as %20 but leaves $(, ; and & as they are, so a shell would act on
        // them.
        Assert.Equal(["https://example.org/?a=$(id);b%20c&d"], command.ArgumentList);
        Assert.False(command.UseShellExecute);
    }
}
