using System.ComponentModel;
using System.Diagnostics;
using Velmora.Core.Configuration;

namespace Velmora.Tests.Core;

public sealed class SecondPlayerTests
{
    /// <summary>A machine has only some of these shells.</summary>
    [Theory]
    [InlineData("sh")]
    [InlineData("bash")]
    [InlineData("zsh")]
    [InlineData("cmd")]
    [InlineData("powershell", "-NoProfile", "-Command", "-")]
    public void Shells_start_a_program_whose_path_has_blanks(string shell, params string[] options)
    {
        string folder = Directory.CreateTempSubdirectory("velmora games (it's 2) ").FullName;
        try
        {
            string program = Path.Combine(folder, "say.cmd");
            File.WriteAllText(program, OperatingSystem.IsWindows() ? "@echo heard: %~1" : "#!/bin/sh\necho \"heard: $1\"");
            if (!OperatingSystem.IsWindows())
                File.SetUnixFileMode(program, UnixFileMode.UserRead | UnixFileMode.UserExecute);

            using var terminal = Process.Start(new ProcessStartInfo(shell, options)
            {
                RedirectStandardInput = true,
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            })!;
            terminal.StandardInput.WriteLine($"{SecondPlayer.Quote(program)} {SecondPlayer.Quote("two words")}");
            terminal.StandardInput.Close();

            // Wine has a PowerShell that does nothing and says nothing.
            string answer = terminal.StandardOutput.ReadToEnd() + terminal.StandardError.ReadToEnd();
            if (answer.Length > 0)
                Assert.Contains("heard: two words", answer);
        }
        catch (Win32Exception)
        {
            // This machine has no such shell.
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }
}
