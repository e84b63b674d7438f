using Velmora.Wire;

namespace Velmora.LocalServer.Commands;

/// <summary>A command: what the log calls it, and what it does. No answer means that the game waits for none.</summary>
internal sealed record Command(string Name, Func<Call, WireValue?> Run)
{
    /// <summary>Whether its answer has the stories as their authors have left them by now.</summary>
    public bool WantsNewStories { get; init; }

    /// <summary>The name for the log. Where that speaks of a chapter, it says which one.</summary>
    public string Describe(Call call) => Name.EndsWith("chapter", StringComparison.Ordinal) ? $"{Name} {call.ChapterId}" : Name;
}

/// <summary>All commands that games send.</summary>
internal static class CommandTable
{
    public static readonly Dictionary<string, Command> All = new()
    {
        ["010001"] = new("greeting", AccountCommands.Greeting),
        ["010003"] = new("store page", CatalogueCommands.EmptyMap),
        ["010004"] = new("banners", CatalogueCommands.Banners),
        ["010005"] = new("invitation", CatalogueCommands.EmptyMap),
        ["010006"] = new("constants", CatalogueCommands.Constants),
        ["010007"] = new("videos left", AccountCommands.VideosLeft),
        ["010008"] = new("confirm play", PlayCommands.Confirm),
        ["010009"] = new("progress", PlayCommands.ShowProgress),
        ["010010"] = new("name figure", PlayCommands.NameFigure),
        ["010011"] = new("ask questions", AccountCommands.AskQuestions),
        ["010012"] = new("address for messages", Nothing),
        ["011001"] = new("log choice", Nothing),
        ["011002"] = new("analysis", AccountCommands.TakeAnalysis),
        ["011003"] = new("log play", Nothing),
        ["011004"] = new("report failed batch", AccountCommands.LogReport),
        ["011005"] = new("report error", AccountCommands.LogReport),
        ["011006"] = new("log volumes", Nothing),
        ["011007"] = new("keep answers", AccountCommands.KeepAnswers),
        ["011008"] = new("log", Nothing),
        ["012001"] = new("forget account", DebugCommands.ForgetAccount),
        ["012002"] = new("reset balances", DebugCommands.ResetBalances),
        ["012003"] = new("grant", DebugCommands.Grant),
        ["012004"] = new("all packages", DebugCommands.AllPackages),
        ["012005"] = new("move to chapter", DebugCommands.MoveToChapter),
        ["012006"] = new("close endings", DebugCommands.CloseEndings),
        ["012007"] = new("open endings", DebugCommands.OpenEndings),
        ["012008"] = new("clear story", DebugCommands.ClearStory),
        ["012009"] = new("forget answers", DebugCommands.ForgetAnswers),
        ["013001"] = new("point offers", AccountCommands.PointOffers),
        ["013002"] = new("points", AccountCommands.Points),
        ["013003"] = new("badge", CatalogueCommands.NoBadge),
        ["020001"] = new("story", CatalogueCommands.DescribeStory) { WantsNewStories = true },
        ["020002"] = new("files", CatalogueCommands.FilesOfStory),
        ["020005"] = new("search", CatalogueCommands.FindStories),
        ["020006"] = new("favourite", Nothing),
        ["020007"] = new("old edition", CatalogueCommands.OldEdition),
        ["020008"] = new("stories on offer", CatalogueCommands.StoriesOnOffer) { WantsNewStories = true },
        ["020009"] = new("video networks", CatalogueCommands.VideoNetworks),
        ["050001"] = new("status", AccountCommands.Status),
        ["050003"] = new("favourites", Nothing),
        ["050004"] = new("save in chapter", SlotCommands.Keep),
        ["050005"] = new("slots", SlotCommands.Show),
        ["050006"] = new("delete slot", SlotCommands.Delete),
        ["050007"] = new("choose language", AccountCommands.ChooseLanguage),
        ["050008"] = new("open slot", SlotCommands.Open),
        ["050009"] = new("restart slot", SlotCommands.Restart),
        ["050010"] = new("log purchases", Nothing),
        ["050011"] = new("free ticket", AccountCommands.TakeFreeTicket),
        ["050012"] = new("mail address", AccountCommands.NoMail),
        ["050014"] = new("nickname", SlotCommands.ShowNickname),
        ["050015"] = new("keep nickname", SlotCommands.KeepNickname),
        ["050017"] = new("episode bonus", AccountCommands.NoBonus),
        ["050018"] = new("video watched", AccountCommands.RewardVideo),
        ["050019"] = new("records", PlayCommands.ShowRecords),
        ["050020"] = new("place in chapter", PlayCommands.KeepPlace),
        ["050021"] = new("video after chapter", ChapterBonuses.RewardVideo),
        ["050022"] = new("keep ending flags", PlayCommands.KeepEndFlags),
        ["050023"] = new("endings", EndingCommands.ShowEndings),
        ["050024"] = new("endings seen", EndingCommands.SeeEndings),
        ["050025"] = new("open ending", EndingCommands.OpenEnding),
        ["050026"] = new("game over", EndingCommands.GameOver),
        ["050027"] = new("continue", EndingCommands.Continue),
        ["050028"] = new("skip", EndingCommands.Skip),
        ["050029"] = new("back to title", PlayCommands.SetBack),
        ["050030"] = new("clear chapter", PlayCommands.ClearChapter),
        ["050031"] = new("begin chapter", PlayCommands.BeginChapter),
        ["050032"] = new("new game", PlayCommands.BeginAnew),
        ["050033"] = new("begin ending", PlayCommands.BeginEnding),
        ["050034"] = new("event begins", PlayCommands.NoPenalty),
        ["050035"] = new("event ends", Nothing),
        ["050036"] = new("statistics", AccountCommands.StatisticsId),
        ["060001"] = new("shop", CatalogueCommands.EmptyList),
        ["060002"] = new("exchange offers", CatalogueCommands.EmptyList),
        ["060004"] = new("exchange", Nothing),
        ["060007"] = new("present", AccountCommands.GivePresent),
        ["070001"] = new("languages", CatalogueCommands.AllLanguages),
        ["070002"] = new("texts", CatalogueCommands.TextsOfLanguage),
        ["080001"] = new("products", ProductCommands.ShowProducts),
        ["080002"] = new("buy", ProductCommands.Buy),
        ["090001"] = new("messages", Nothing),
    };

    private static WireValue? Nothing(Call call) => null;
}
