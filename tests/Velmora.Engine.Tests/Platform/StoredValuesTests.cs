/*
 * Checks what Settings, SecretStore and AppPaths leave on disk and read back. Reset makes a store
 * forget what it has in memory, so the next read comes from disk as it would at a new start.
 * Settings reach the disk with Save, secrets already with Set. All three are static, so Dispose
 * resets them before it deletes the folder that some tests give to AppPaths.Use.
 */
using System.Runtime.ExceptionServices;
using Velmora.Engine.Platform;

namespace Velmora.Engine.Tests.Platform;

public sealed class StoredValuesTests : IDisposable
{
    private readonly string root = Directory.CreateTempSubdirectory("velmora-players-").FullName;

    private static string SettingsPath => Path.Combine(AppPaths.Data, "settings.json");

    private static string SecretsPath => Path.Combine(AppPaths.Data, "secrets.json");

    public void Dispose()
    {
        Settings.Reset();
        SecretStore.Reset();
        AppPaths.Reset();
        Directory.Delete(root, recursive: true);
    }

    [Fact]
    public void Saved_settings_are_there_at_the_next_start()
    {
        Settings.SetInt("title_tutorial", -7);
        Settings.SetString("name", "é \"花\"\n");
        Settings.SetInt("gone", 1);
        Settings.Delete("gone");
        Assert.True(Settings.Save());

        Settings.Reset();

        Assert.Equal(-7, Settings.GetInt("title_tutorial"));
        Assert.Equal("é \"花\"\n", Settings.GetString("name"));
        Assert.False(Settings.Has("gone"));
        // A value of the other kind counts as missing and gives the fallback: "name" holds text,
        // so GetInt returns 3.
        Assert.Equal(3, Settings.GetInt("name", 3));
        Assert.Equal("none", Settings.GetString("title_tutorial", "none"));
    }

    [Fact]
    public void A_damaged_file_is_kept_aside_and_new_settings_can_be_saved()
    {
        File.WriteAllText(SettingsPath, "{\"uuid\":\"12");

        // The JSON breaks off in the middle of a text. Reading it gives no settings and no
        // exception.
        Assert.False(Settings.Has("uuid"));
        Settings.SetInt("a", 1);
        Assert.True(Settings.Save());

        Assert.Equal("{\"uuid\":\"12", File.ReadAllText(SettingsPath + ".broken"));
        Settings.Reset();
        Assert.Equal(1, Settings.GetInt("a"));
    }

    [Fact]
    public void Secrets_are_on_disk_at_once_and_only_the_user_can_read_them()
    {
        Assert.True(SecretStore.Set("guid", "s3cret"));
        SecretStore.Reset();
        Assert.Equal("s3cret", SecretStore.Get("guid"));

        // Windows has no Unix file modes, and asking for one there throws.
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(SecretsPath));

        SecretStore.Delete("guid");
        SecretStore.Reset();
        // The copy that restores a damaged secret must not bring back a deleted one.
        Assert.Null(SecretStore.Get("guid"));
    }

    [Theory]
    [InlineData("s3cret", "s4cret")]
    [InlineData("guid", "gu")]
    [InlineData("{", "")]
    public void A_damaged_secret_comes_back_from_its_copy(string text, string damage)
    {
        SecretStore.Set("guid", "s3cret");
        // Without its brace the file is no JSON any more, but with another value or key it may
        // still parse. That it can be parsed is therefore not enough for the store to accept it.
        File.WriteAllText(SecretsPath, File.ReadAllText(SecretsPath).Replace(text, damage, StringComparison.Ordinal));
        SecretStore.Reset();
        Assert.Equal("s3cret", SecretStore.Get("guid"));

        // A missing file is made good from the copy too, even after the damaged one was read.
        File.Delete(SecretsPath);
        SecretStore.Reset();
        Assert.Equal("s3cret", SecretStore.Get("guid"));
    }

    [Fact]
    public void A_virus_scanner_that_looks_into_the_secrets_makes_nobody_a_stranger()
    {
        SecretStore.Set("guid", "s3cret");
        SecretStore.Reset();

        // The file is let go at the first refusal, so a single try fails and a second one
        // succeeds.
        using (HoldSecrets())
            Assert.Equal("s3cret", SecretStore.Get("guid"));

        using (HoldSecrets())
            Assert.True(SecretStore.Set("guid", "an0ther"));
    }

    [Fact]
    public void A_secret_that_another_program_keeps_for_itself_is_known_all_the_same()
    {
        SecretStore.Set("guid", "s3cret");
        SecretStore.Reset();

        // This handle stays closed to others for the whole read, so trying again does not help and
        // the secret cannot come from the file itself.
        using (new FileStream(SecretsPath, FileMode.Open, FileAccess.Read, FileShare.None))
            Assert.Equal("s3cret", SecretStore.Get("guid"));

        // The file is free again here, but Set still returns false, because the store could not
        // read the file when it loaded.
        Assert.False(SecretStore.Set("guid", "an0ther"));
    }

    [Fact]
    public void A_secret_that_cannot_be_written_is_reported()
    {
        SecretStore.Get("guid");
        // The store has loaded before this, so what fails is the writing: a folder now has the
        // file's name.
        Directory.CreateDirectory(SecretsPath);

        Assert.False(SecretStore.Set("guid", "s3cret"));
    }

    [Fact]
    public void Two_players_on_one_machine_have_folders_of_their_own()
    {
        AppPaths.Use("game", Path.Combine(root, "one"));
        string first = AppPaths.Data;
        AppPaths.Use("game", Path.Combine(root, "two"));

        Assert.StartsWith(Path.Combine(root, "one"), first);
        Assert.StartsWith(Path.Combine(root, "two"), AppPaths.Data);
        Assert.StartsWith(Path.Combine(root, "two"), AppPaths.Cache);
        Assert.NotEqual(AppPaths.Data, AppPaths.Cache);
    }

    [Fact]
    public void A_folder_serves_one_run_at_a_time_and_only_where_it_can_be_written()
    {
        AppPaths.Use("game", root);
        string data = AppPaths.Data;
        AppPaths.Reset();

        // Mark holds the folder as another running game would. Once it is disposed, the same Use
        // succeeds.
        using (AppPaths.Mark(data))
            Assert.Contains($"runs already, with the player's folder {data}", Assert.Throws<StartException>(() => AppPaths.Use("game", root)).Message);

        AppPaths.Use("game", root);
        string file = Path.Combine(data, "file");
        File.WriteAllText(file, "");
        // No folder can be made below a plain file, and that is refused with the same kind of
        // exception.
        Assert.Throws<StartException>(() => AppPaths.Use("game", file));
    }

    /// <summary>Lets nobody else have them, until somebody was refused.</summary>
    private static FileStream HoldSecrets()
    {
        var held = new FileStream(SecretsPath, FileMode.Open, FileAccess.Read, FileShare.None);
        // The event is raised when an exception is thrown, before any catch sees it. The refused
        // caller thus finds the file free at its next try. LetGo removes itself first, so it acts
        // only once.
        AppDomain.CurrentDomain.FirstChanceException += LetGo;
        return held;

        void LetGo(object? sender, FirstChanceExceptionEventArgs refusal)
        {
            AppDomain.CurrentDomain.FirstChanceException -= LetGo;
            held.Dispose();
        }
    }
}
