using Velmora.LocalServer.State;
using Velmora.LocalServer.Stories;
using Velmora.Wire;

namespace Velmora.LocalServer.Commands;

/// <summary>The list of a story's endings, and what a game over costs.</summary>
internal static class EndingCommands
{
    public static WireValue? ShowEndings(Call call)
    {
        if (call.Story is not { } story)
            return WireValue.Map(("endings", WireValue.List(Array.Empty<WireValue>())));

        Telling telling = call.Tell(story);
        return WireValue.Map(("endings", WireValue.List(story.Rules.Endings.Select((ending, index) => WireValue.Map(
            ("ending_id", ending.Id),
            ("title_key", telling.Translate(ending.Title)),
            ("detail_key", telling.Translate(ending.Detail)),
            ("ending_type", ending.IsTrue ? 1 : 0),
            ("priority", index + 1),
            ("open_ruby_num", PriceOf(call, ending).Rubies))))));
    }

    public static WireValue? SeeEndings(Call call) => call.ChangeRecord(record => record.IsEndingNew = false);

    /// <summary>
    /// The price has the way there in it, which begins at once: of two neither finds the other one elsewhere, and whoever plays alone finds
    /// it when the game ends before the answer.
    /// </summary>
    public static WireValue? OpenEnding(Call call)
    {
        PlayRecord record = call.FindRecord();
        if (call.Round <= record.Round || call.FindEnding(call.Number("ending_id")) is not { } ending || record.OpenEndings.Contains(ending.Id))
            return null;

        call.ReturnPriceOfWay(record);
        call.Pay(PriceOf(call, ending));
        record.OpenEndings.Add(ending.Id);
        (record.Ending, record.IsEndingPaid) = (ending.Id, true);
        call.Plays.Save(record);
        return call.Round is not null ? PlayCommands.BeginEnding(call) : null;
    }

    /// <summary>Tells what the ways out of a game over cost. Nothing is paid before one is taken.</summary>
    public static WireValue? GameOver(Call call)
    {
        call.ChangeRecord(record => record.IsGameOver = true);
        StoryPrices prices = call.Story?.Rules.Prices ?? new StoryPrices();
        return WireValue.Map(
            ("continue_asset_group_id", prices.Continue.Group),
            ("continue_asset_num", prices.Continue.Number),
            ("skip_asset_group_id", prices.Skip.Group),
            ("skip_asset_num", prices.Skip.Number));
    }

    public static WireValue? Continue(Call call) => LeaveGameOver(call, call.Story?.Rules.Prices?.Continue);

    public static WireValue? Skip(Call call) => LeaveGameOver(call, call.Story?.Rules.Prices?.Skip);

    private static WireValue? LeaveGameOver(Call call, Price? price) => call.ChangeRecord(record =>
    {
        if (!record.IsGameOver)
            return;

        call.Pay(price);
        record.IsGameOver = false;
    });

    private static Price PriceOf(Call call, Ending ending) =>
        call.Story?.Rules.Prices is null ? Price.Nothing : new Price(Rubies: ending.Rubies);
}
