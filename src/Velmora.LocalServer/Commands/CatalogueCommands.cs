using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Velmora.LocalServer.Stories;
using Velmora.Wire;

namespace Velmora.LocalServer.Commands;

/// <summary>Stories, their files, languages and constants: what is the same for every player.</summary>
internal static class CatalogueCommands
{
    /// <summary>
    /// Games show one story for solo play and one for pairs: the one that they name, or the first of its kind.
    /// </summary>
    public static WireValue? StoriesOnOffer(Call call) => WireValue.List(call.Session.Library.Stories
        .OrderByDescending(story => story.Package == call.Text("package_name"))
        .DistinctBy(story => story.Rules.Players)
        .Select(story => WireValue.Map(("package_name", story.Package), ("is_solo", story.Rules.Players == 1))));

    /// <summary>Each chapter begins with it, and so with the files that the story has by then.</summary>
    public static WireValue? DescribeStory(Call call)
    {
        Library library = call.Session.Library;
        if ((library.Find(call.Text("package_name")) ?? call.Story ?? library.Stories.FirstOrDefault()) is not { } story)
            return null;

        call.Session.Story = story;
        Telling telling = call.Tell(story);
        return WireValue.Map(
            ("plovra_id", story.Id),
            ("version", story.Version),
            ("serial", story.Serial),
            ("title", telling.Title),
            ("package_name", story.Package),
            ("comment", ""),
            ("desc", telling.Translate(story.Rules.About)),
            ("plovra_type_id", 1),
            ("sex", (int)story.Rules.Lead),
            ("says_name", telling.SaysName),
            ("chapter_lock_type", story.Rules.Prices is null ? 1 : 0),
            ("episode_list", WireValue.List(telling.Episodes.Select(episode => WireValue.Map(
                ("episode_id", episode.Id),
                ("key", $"ep{episode.Id}"),
                ("title", episode.Title),
                ("desc", ""),
                ("story_id", episode.Id),
                ("episode_type", episode.Id == 1 ? 2 : 1),
                ("chapter_num", episode.Chapters),
                ("plovra_id", story.Id))))),
            ("manifest_list", WireValue.List([Edition(call, story)])));
    }

    public static WireValue? OldEdition(Call call) =>
        WireValue.List(call.Story is { } story && story.Serial == call.Number("serial") ? [Edition(call, story)] : Array.Empty<WireValue>());

    public static WireValue? FilesOfStory(Call call) => WireValue.List(call.Texts("hash_list").Distinct().Select(hash =>
    {
        StoryFile? file = call.Session.Library.FindFile(hash);
        return WireValue.List([FileAddress(call, hash), file?.Path ?? "", hash, "", ((file?.Size ?? 0) + 1023) / 1024]);
    }));

    public static WireValue? FindStories(Call call) => WireValue.List([WireValue.List(call.Session.Library.Stories
        .Where(story => call.Tell(story).Title.Contains(call.Text("keyword"), StringComparison.CurrentCultureIgnoreCase))
        .Select(story => WireValue.Map(
            ("plovra_id", story.Id),
            ("title", call.Tell(story).Title),
            ("comment", call.Tell(story).Translate(story.Rules.About)),
            ("new_flg", 0),
            ("package_name", story.Package))))]);

    /// <summary>Each language says in its title if the player's story has to be read in another one.</summary>
    public static WireValue? AllLanguages(Call call) => WireValue.List(call.Session.Languages.All.Select(language => WireValue.Map(
        ("id", language.Id),
        ("title", TitleOf(call, language)),
        ("version", call.Session.Languages.Version(language)),
        ("iso", language.IsoName))));

    public static WireValue? TextsOfLanguage(Call call)
    {
        Language language = call.Session.Languages.Find(call.Number("language_id"));
        return WireValue.Map(
            ("language_id", language.Id),
            ("version", call.Session.Languages.Version(language)),
            ("i18n", WireValue.List(call.Session.Languages.Texts(language).Select(text => WireValue.List([text.Key, text.Value.Trim()])))));
    }

    public static WireValue? Constants(Call call)
    {
        PlayerRules rules = call.Session.Library.Players;
        Dictionary<string, string> constants = new(rules.Constants) { ["free_tickets"] = $"{rules.FreeTicket.UpTo}" };
        byte[] all = Encoding.UTF8.GetBytes(string.Join('\n', constants.Select(constant => $"{constant.Key} {constant.Value}")));
        string version = Convert.ToHexStringLower(SHA256.HashData(all).AsSpan(..8));
        return version == call.Text("version")
            ? WireValue.Map()
            : WireValue.Map(constants.Select(constant => (constant.Key, (WireValue)constant.Value)).Append(("constants_version", version)));
    }

    /// <summary>The other stories that have a page of their own to show.</summary>
    public static WireValue? Banners(Call call) => WireValue.Map(("plovras", WireValue.List(call.Session.Library.Stories
        .Where(story => story.Rules.Page.Length > 0 && story != call.Session.Story)
        .Select(story => (Story: story, Telling: call.Tell(story)))
        .Select(other => WireValue.Map(
            ("title_key", other.Telling.Title),
            ("detail_key", other.Telling.Translate(other.Story.Rules.About)),
            ("image", other.Telling.TitlePicture is { } picture ? FileAddress(call, picture.Hash) : ""),
            ("package_name", other.Story.Package),
            ("url", other.Story.Rules.Page),
            ("at", WireValue.List(Array.Empty<WireValue>())),
            ("weight", 1))))));

    public static WireValue? NoBadge(Call call) => WireValue.Map(("badge", false));

    /// <summary>Games have one kind of video of their own, so one network stands for it.</summary>
    public static WireValue? VideoNetworks(Call call) =>
        WireValue.Map(("is_admob_enabled", false), ("is_secondary_enabled", call.Session.Library.Players.HasVideos));

    public static WireValue? EmptyMap(Call call) => WireValue.Map();

    public static WireValue? EmptyList(Call call) => WireValue.List(Array.Empty<WireValue>());

    private static string TitleOf(Call call, Language language)
    {
        Languages languages = call.Session.Languages;
        string? told = call.Session.Library.Find(call.Text("package_name"))?.TellIn(language.IsoName).Language;
        return told is { Length: > 0 } && told != language.IsoName && Array.Find(languages.All, other => other.IsoName == told) is { } other
            ? string.Format(CultureInfo.InvariantCulture, languages.Texts(language)["LANGUAGE_OF_STORY"], language.Title, other.Title)
            : language.Title;
    }

    private static WireValue Edition(Call call, Story story) => WireValue.Map(
        ("url", FileAddress(call, call.Tell(story).Manifest.Hash)),
        ("hash", call.Tell(story).Manifest.Hash),
        ("key", call.Tell(story).Manifest.Key),
        ("version", story.Version),
        ("serial", story.Serial),
        ("plovra_id", story.Id));

    private static string FileAddress(Call call, string hash) =>
        $"{call.Session.Address}{StoryFiles.Folder}{Uri.EscapeDataString(hash)}";
}
