/*
 * Checks the command that starts a further player beside the running one: the user folder that it
 * names, and the quoting of a program path and an argument. The first test feeds folders through
 * the start options and reads the end of the command. The second hands a quoted command to real
 * shells and listens to what the started program received.
 */
using System.ComponentModel;
using System.Diagnostics;
using Velmora.Core.Configuration;

namespace Velmora.Tests.Core;

public sealed class SecondPlayerTests
{
    /// <summary>Else that folder would serve two, or two would send each other to and fro.</summary>
    [Theory]
    [InlineData("player", "second")]
    [InlineData("second-player", "third")]
    [InlineData("third-player", "fourth")]
    public void A_further_player_is_sent_on_to_the_next_folder(string own, string next)
    {
        string folder = Path.GetFullPath(own, Environment.GetFolderPath(Environment.SpecialFolder.UserProfile));
        try
        {
            // One folder in three spellings: from the home folder, absolute with a separator at
            // the end, and relative to the current folder. Each must be recognised as the same
            // one, so "~/player" leads to "~/second-player" however it was typed.
            foreach (string typed in new[] { $"~/{own}", $"{folder}{Path.DirectorySeparatorChar}", Path.GetRelativePath(".", folder) })
            {
                SecondPlayer.OwnFolder = StartOptions.Read(["--user-folder", typed]).UserFolder;
                Assert.EndsWith($" --user-folder ~/{next}-player", SecondPlayer.Command);
            }
        }
        finally
        {
            // The folder is static and would otherwise carry over into other tests.
            SecondPlayer.OwnFolder = null;
        }
    }

    /// <summary>A machine has only some of these shells.</summary>
    [Theory]
    [InlineData("sh")]
    [InlineData("bash")]
    [InlineData("zsh")]
    [InlineData("cmd")]
    [InlineData("powershell", "-NoProfile", "-Command", "-")]
    public void Shells_start_a_program_whose_path_has_blanks(string shell, params string[] options)
    {
        // Blanks, brackets and an apostrophe each mean something to a shell unless they are quoted
        // well.
        string folder = Directory.CreateTempSubdirectory("velmora games (it's 2) ").FullName;
        try
        {
            string program = Path.Combine(folder, "say.cmd");
            // The script repeats its first argument only. If the quoting broke at the blank, it
            // would hear "my" and nothing more.
            File.WriteAllText(program, OperatingSystem.IsWindows() ? "@echo heard: %~1" : "#!/bin/sh\necho \"heard: $1\"");
            // A new file may not be executed on Unix until this is set.
            if (!OperatingSystem.IsWindows())
                File.SetUnixFileMode(program, UnixFileMode.UserRead | UnixFileMode.UserExecute);

            using var terminal = Process.Start(new ProcessStartInfo(shell, options)
            {
                RedirectStandardInput = true,
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            })!;
            // The command goes in through the standard input, as if typed. Closing the input ends
            // the shell, without which reading to the end would wait forever.
            terminal.StandardInput.WriteLine($"{SecondPlayer.Quote(program)} {SecondPlayer.Quote("my games/second")}");
            terminal.StandardInput.Close();

            // Wine has a PowerShell that does nothing and says nothing.
            string answer = terminal.StandardOutput.ReadToEnd() + terminal.StandardError.ReadToEnd();
            if (answer.Length > 0)
                Assert.Contains("heard: my games/second", answer);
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
