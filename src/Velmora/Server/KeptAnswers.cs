using Velmora.Core.Util.Files;
using Velmora.Data.User;
using Velmora.Wire;

namespace Velmora.Server;

/// <summary>
/// What the server has said last of the chosen story, of what is sold in it and of its endings, for a run that finds no server: the
/// story keeps its number, and so the player's place, and what has a price keeps that.
/// </summary>
internal static class KeptAnswers
{
    private const string Story = "020001";

    /// <summary>Holds the keys of the story's files, which stay in memory.</summary>
    private const string Editions = "manifest_list";

    /// <summary>The story, its products, its endings, and how far the player is with these.</summary>
    private static readonly string[] Kept = [Story, "080001", "050023", "010009"];

    private static string? File => FileUtility.CombineNames(UserDataManager.UserDataRootPath, "answers", AppUtility.GetPackageName());

    public static void Keep(WireValue answer)
    {
        if (!Array.Exists(Kept, id => answer.Find(id) is not null) || File is not { } file)
            return;

        byte[] old = [];
        WireValue kept = WireValue.Map();
        FileIOManager.ReadCached(file, bytes => kept = WireFormat.Read(old = bytes));
        if (FindNumber(kept) is { } former && FindNumber(answer) is { } number && former != number)
            GameManager.FollowStory(former, number);

        byte[] news = WireFormat.Write(WireValue.Map(Kept
            .Select(id => (Id: id, Value: answer.Find(id) ?? kept.Find(id)))
            .Where(entry => entry.Value is not null)
            .Select(entry => (entry.Id, Shorten(entry.Value!)))));

        // Nearly always it is the same, and a player waits.
        if (!news.SequenceEqual(old))
            FileIOManager.Write(file, news);
    }

    /// <summary>Lets the game know it again.</summary>
    public static void Recall() => Read(AnswerStores.Store);

    /// <summary>Hands over what is kept, if anything is.</summary>
    public static void Read(Action<WireValue> read)
    {
        if (File is { } file)
            FileIOManager.ReadCached(file, bytes => read(WireFormat.Read(bytes)));
    }

    /// <summary>The number of the chosen story, if the answer tells it. A server without that story tells of another one.</summary>
    private static int? FindNumber(WireValue answer) =>
        answer.Find(Story) is { } story && story.TextAt("package_name") == AppUtility.GetPackageName() ? story.IntAt("plovra_id") : null;

    private static WireValue Shorten(WireValue answer) =>
        answer.IsMap ? WireValue.Map(answer.AsMap().Where(field => field.Key.ToString() != Editions)) : answer;
}
