using Velmora.Core.Util.Files;
using Velmora.Data.User;
using Velmora.Wire;

namespace Velmora.Tests.Data.User;

public sealed class UserSaveDataTests
{
    [Fact]
    public void A_save_comes_back_with_every_field()
    {
        var save = new UserSaveData("save")
        {
            PlovraId = 1,
            EpisodeId = 2,
            StoryId = 3,
            LanguageId = 4,
            ChapterId = 5,
            CommandId = 6,
            SyncCommandId = 7,
            Round = 12,
            OrderedRound = 13,
            SaveSlot = 8,
            Point = 5,
            LastPlayedAt = "2026-01-02 03:04:05",
            Serial = 10,
            IsDirty = true,
            Version = "v11",
            CryptographInputCharacter = "sefa",
            CryptographInputData = "D,A,B,C",
            IsCryptographSoloPlay = true,
            HistoryTextIDs = [3, 1, 200],
        };
        save.Data.Apply("x=2");
        save.EndFlags.Apply("EFLG_end=1");
        save.ChapterFlags.Apply("SYS_CHOICE_SELECTED_ID_1_43=50");
        save.RestartScenes[43] = new RestartScene("{}", new() { ["mira.style"] = "raincoat" });
        save.OpenEvents[60] = new EventProgress { LivesLost = 1, SecondsPassed = 2.5f, Taps = 3, Taken = [45, 50], IsDecided = true };

        UserSaveData loaded = Read(Write(save));

        Assert.Equivalent(save, loaded, strict: true);
        Assert.True(loaded.IsReachChapterEnd);

        loaded.Clear();
        Assert.Equivalent(new UserSaveData("save") { SyncCommandId = 7, HistoryTextIDs = [3, 1, 200] }, loaded, strict: true);
    }

    [Theory]
    [InlineData(3, "", null)]
    [InlineData(4, "{\"x\":2.0}", null)]
    [InlineData(5, "{\"x\":2.0}", new[] { 9 })]
    public void Saves_of_older_games_hold_less(int version, string flags, int[]? history)
    {
        var save = new UserSaveData("save") { ChapterId = 5, HistoryTextIDs = [9] };
        save.Data.Apply("trial=1");
        save.Data.Apply("x=2");
        byte[] file = Write(save);
        file[4] = (byte)version;

        // What follows the fields of version 3, then the two integers of the history, then two empty lists, the two rounds and the checksum.
        int lengthOfFlags = 1 + save.Data.ToJson().Length + 1 + 1 + 1 + 1 + 1;
        file = file[..^(32 + (version switch { 3 => lengthOfFlags + 8, 4 => 8, _ => 0 }))];

        UserSaveData loaded = Read(file);

        Assert.Equal(5, loaded.ChapterId);
        Assert.Equal(flags, loaded.Data.ToJson());
        Assert.Equal(history, loaded.HistoryTextIDs?.ToArray());
    }

    [Fact]
    public void What_was_open_in_a_save_of_an_older_game_is_not_decided()
    {
        var save = new UserSaveData("save") { ChapterId = 5 };
        save.OpenEvents[60] = new EventProgress { LivesLost = 1, Taken = [45] };
        byte[] file = Write(save);
        file[4] = 7;

        // Neither the outcome nor the rounds and the checksum behind it were there.
        UserSaveData loaded = Read(file[..^25]);

        Assert.Equivalent(save.OpenEvents, loaded.OpenEvents, strict: true);
    }

    [Fact]
    public void A_save_of_a_game_that_counted_no_rounds_is_of_the_first()
    {
        byte[] file = Write(new UserSaveData("save") { ChapterId = 5, CommandId = 30, Round = 2 });
        file[4] = 9;
        var stream = new MemoryStream();
        stream.Write(file.AsSpan(..^24));
        Checksum.Append(new BinaryWriter(stream));

        UserSaveData loaded = Read(stream.ToArray());

        Assert.Equal((5, 30, 0), (loaded.ChapterId, loaded.CommandId, loaded.Round));
    }

    [Fact]
    public void Whoever_goes_back_to_an_older_game_loses_only_the_texts_of_a_kept_scene()
    {
        var save = new UserSaveData("save") { ChapterId = 5, Round = 2 };
        save.RestartScenes[43] = new RestartScene("{}", new() { ["mira.style"] = "raincoat" });
        save.OpenEvents[60] = new EventProgress { LivesLost = 1 };
        byte[] file = Write(save);

        // The texts stand behind all that is a save of older games, too.
        Assert.Equal(11, file[4]);
        var stream = new MemoryStream();
        stream.Write(file.AsSpan(..^44));
        Checksum.Append(new BinaryWriter(stream));
        save.RestartScenes[43].Texts.Clear();

        Assert.Equivalent(save, Read(stream.ToArray()), strict: true);
    }

    [Fact]
    public void A_save_that_holds_texts_beside_each_scene_is_read_too()
    {
        var save = new UserSaveData("save") { ChapterId = 5, Round = 2 };
        save.RestartScenes[43] = new RestartScene("{}", []);
        byte[] file = Write(save);
        file[4] = 12;

        // The number of texts, which now stands last, stood before that of what was open and the rounds.
        var stream = new MemoryStream();
        stream.Write([.. file[..^36], .. new byte[4], .. file[^36..^24]]);
        Checksum.Append(new BinaryWriter(stream));

        Assert.Equivalent(save, Read(stream.ToArray()), strict: true);
    }

    [Fact]
    public void A_place_that_the_server_keeps_without_an_edition_is_of_the_first() =>
        Assert.Equal(1, UserSaveData.Unpack(WireValue.Map(("command_id", 6))).Serial);

    [Fact]
    public void No_wrong_byte_of_a_save_goes_unnoticed()
    {
        var save = new UserSaveData("save") { ChapterId = 2, CommandId = 30 };
        save.ChapterFlags.Apply("CFLG_lamp=1");
        byte[] file = Write(save);
        for (int i = 0; i < file.Length; i++)
        {
            byte[] damaged = [.. file];
            damaged[i] ^= 1;
            Assert.ThrowsAny<Exception>(() => Read(damaged));
            damaged[i] = 0;
            Assert.True(damaged[i] == file[i] || Record.Exception(() => Read(damaged)) is not null, $"Byte {i} may be 0.");
        }
    }

    private static byte[] Write(UserSaveData save)
    {
        var stream = new MemoryStream();
        save.Write(new BinaryWriter(stream));
        return stream.ToArray();
    }

    private static UserSaveData Read(byte[] file)
    {
        var save = new UserSaveData("save");
        save.Read(new BinaryReader(new MemoryStream(file)));
        return save;
    }
}
