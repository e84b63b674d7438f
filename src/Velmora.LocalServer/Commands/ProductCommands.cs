using Velmora.LocalServer.Stories;
using Velmora.Wire;

namespace Velmora.LocalServer.Commands;

/// <summary>What is sold within an episode.</summary>
internal static class ProductCommands
{
    public static WireValue? ShowProducts(Call call) => WireValue.List((call.Story?.Rules.Products ?? [])
        .Where(product => product.Episode == call.EpisodeId)
        .Select(product => WireValue.List(
        [
            Story.NumberOf($"{call.StoryId} {product.Episode} {product.Key}"), product.Key, 1, call.StoryId, product.Episode, product.Chapter,
            product.Rubies, product.Tickets, IsOwned(call, product) ? 1 : 0,
        ])));

    /// <summary>Who has too little buys nothing, and hears of it from the list of products.</summary>
    public static WireValue? Buy(Call call)
    {
        Product? product = Array.Find(
            call.Story?.Rules.Products ?? [], known => known.Key == call.Text("product_key") && known.Episode == call.EpisodeId);
        if (product is null || IsOwned(call, product) || !call.Account.CanPay(product.Price))
            return null;

        call.Pay(product.Price);
        call.Database.Run($"""
            insert into owned (account, story, episode, product) values ({call.Account.Id}, {call.StoryId}, {product.Episode}, {product.Key})
            """);
        return null;
    }

    private static bool IsOwned(Call call, Product product) => call.Database.Has($"""
        select 1 from owned
        where account = {call.Account.Id} and story = {call.StoryId} and episode = {product.Episode} and product = {product.Key}
        """);
}
