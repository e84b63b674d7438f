using Velmora.Core.Util.Files;
using Velmora.Data.User;
using Velmora.Wire;

namespace Velmora.Server;

/// <summary>
/// What the server has said last of the chosen story and of what is sold in it, for a run that finds no server: the story keeps its
/// number, and so the player's place, and what has a price keeps that.
/// </summary>
internal static class KeptAnswers
{
    private const string Story = "020001";
    private const string Products = "080001";

    /// <summary>Holds the keys of the story's files, which stay in memory.</summary>
    private const string Editions = "manifest_list";

    private static string? File => FileUtility.CombineNames(UserDataManager.UserDataRootPath, "answers", AppUtility.GetPackageName());

    public static void Keep(WireValue answer)
    {
        if ((answer.Find(Story) ?? answer.Find(Products)) is null || File is not { } file)
            return;

        byte[] old = [];
        WireValue kept = WireValue.Map();
        FileIOManager.ReadCached(file, bytes => kept = WireFormat.Read(old = bytes));
        byte[] news = WireFormat.Write(WireValue.Map(new[] { Story, Products }
            .Select(id => (Id: id, Value: answer.Find(id) ?? kept.Find(id)))
            .Where(entry => entry.Value is not null)
            .Select(entry => (entry.Id, Shorten(entry.Value!)))));

        // Nearly always it is the same, and a player waits.
        if (!news.SequenceEqual(old))
            FileIOManager.Write(file, news);
    }

    /// <summary>Lets the game know it again.</summary>
    public static void Recall()
    {
        if (File is { } file)
            FileIOManager.ReadCached(file, bytes => AnswerStores.Store(WireFormat.Read(bytes)));
    }

    private static WireValue Shorten(WireValue answer) =>
        answer.IsMap ? WireValue.Map(answer.AsMap().Where(field => field.Key.ToString() != Editions)) : answer;
}
