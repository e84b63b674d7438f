using System.Globalization;
using System.Text;
using Velmora.LocalServer.State;
using Velmora.LocalServer.Stories;
using Velmora.Wire;

namespace Velmora.LocalServer.Commands;

/// <summary>One command with its values. Games write the same number as a number here and as a text there, so both are read.</summary>
internal sealed class Call(Session session, WireValue fields)
{
    /// <summary>The flags of a long story have a tenth of it.</summary>
    private const int LongestOfGuest = 256 * 1024;

    private const int LastSlot = 9;

    public Session Session => session;

    public Account Account => session.Account;

    public Database Database => session.Database;

    public Plays Plays => session.Plays;

    public int StoryId => Number("plovra_id");

    public int EpisodeId => Number("episode_id");

    public int ChapterId => Number("chapter_id");

    /// <summary>The round of the play that the player is in, or begins. An older game names none.</summary>
    public int? Round => fields.Find("round") is null ? null : Number("round");

    public Story? Story => session.Library.Find(StoryId);

    /// <summary>A number; 0 when it is missing or something else.</summary>
    public int Number(string key) => Number(fields.Find(key));

    /// <summary>A text; empty when it is missing.</summary>
    public string Text(string key) => fields.Find(key)?.ToString() ?? "";

    public string[] Texts(string key) => [.. Items(fields.Find(key)).Select(item => item.ToString())];

    /// <summary>A text that will be kept.</summary>
    /// <exception cref="FormatException">A guest would fill the host's disk with it.</exception>
    public string TextToKeep(string key) => Text(key) is var text && (!session.IsGuest || Encoding.UTF8.GetByteCount(text) <= LongestOfGuest)
        ? text
        : throw new FormatException($"A guest wants to keep a text of {text.Length} letters.");

    public int[] Numbers(string key) => [.. Items(fields.Find(key)).Select(Number)];

    /// <summary>The other player of a pair; none in solo play, and when nobody has this name.</summary>
    public Account? FindPartner() => PartnerNames()
        .Where(name => name != Account.Identifier)
        .Select(session.Accounts.FindByIdentifier)
        .FirstOrDefault(account => account is not null);

    /// <summary>Whether the player is to play with nobody else.</summary>
    public bool NamesThemselves() => PartnerNames().Contains(Account.Identifier);

    /// <summary>To be called before anything is kept for what the command names. Guests could fill the host's disk with what is nowhere.</summary>
    /// <exception cref="FormatException">A guest names a story, an episode or a slot that the server does not have.</exception>
    public void CheckPlace()
    {
        bool isThere = Story is { } story && (EpisodeId is 0 or -1 || Array.Exists(story.Episodes, episode => episode.Id == EpisodeId));
        if (session.IsGuest && !(isThere && Number("save_slot") is >= 0 and <= LastSlot))
            throw new FormatException($"A guest wants to keep something for episode {EpisodeId} of story {StoryId}, slot {Number("save_slot")}.");
    }

    /// <summary>The play that the command is about. Two who never met each have one of their own.</summary>
    public Play FindPlay()
    {
        CheckPlace();
        if (Plays.Find(Number("player_id")) is { } named && named.Story == StoryId && named.Accounts.Contains(Account.Id))
            return named;

        return (FindPartner() is { } partner ? Plays.Find(StoryId, Account.Id, partner.Id) : null)
            ?? Plays.FindOrMake(StoryId, Account.Id, partner: 0);
    }

    /// <summary>The player's own place in that play.</summary>
    public PlayRecord FindRecord() => Plays.Record(FindPlay(), Account.Id);

    /// <summary>Changes the player's own place. No command of this kind has an answer.</summary>
    public WireValue? ChangeRecord(Action<PlayRecord> change)
    {
        PlayRecord record = FindRecord();
        change(record);
        Plays.Save(record);
        return null;
    }

    /// <summary>Takes what the player has of a price; none for what is free.</summary>
    public void Pay(Price? price)
    {
        if (price is null)
            return;

        Account.Pay(price);
        session.Accounts.Save(Account);
    }

    /// <summary>Gives back what the way to an ending has cost on which nobody has set out: the player is going elsewhere.</summary>
    public void ReturnPriceOfWay(PlayRecord record)
    {
        if (record.IsEndingPaid && Story?.Rules.ChapterPrice is { } price)
        {
            Account.Receive(price);
            session.Accounts.Save(Account);
        }

        record.IsEndingPaid = false;
    }

    /// <summary>The player has no place any more.</summary>
    public void SetBack(PlayRecord record)
    {
        ReturnPriceOfWay(record);
        record.SetBack();
    }

    /// <summary>A story as the player reads it.</summary>
    public Telling Tell(Story story) => story.TellIn(session.Language.IsoName);

    public Ending? FindEnding(int id) => Story is { } story ? Array.Find(story.Rules.Endings, ending => ending.Id == id) : null;

    /// <summary>A pair has two names, so nobody looks for more.</summary>
    private IEnumerable<string> PartnerNames() =>
        Texts("partner_matching_identifiers").Concat(Texts("partner_matching_identifier")).Take(2);

    private static int Number(WireValue? value) =>
        int.TryParse(value?.ToString(), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int number) ? number : 0;

    private static IEnumerable<WireValue> Items(WireValue? value) => value switch
    {
        null => [],
        { IsList: true } => value.AsList()!,
        _ => [value],
    };
}
