using System.Collections;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Multiplayer;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Server;
using Velmora.Services;
using Velmora.Shop;
using Velmora.UI.Dialogs;

namespace Velmora.UI.Game.Choice;

/// <summary>Knows what the options of a choice cost, and buys them.</summary>
public static class ChoicePayment
{
    /// <summary>Whether an option is open to who answers, though it may cost something.</summary>
    /// <param name="option">The option.</param>
    /// <param name="taken">Where those lead that were taken before.</param>
    public static bool CanTake(ChoiceCommand option, List<int> taken) => !taken.Contains(option.Id + 1)
        && (!HasCondition(option) || GameManager.Instance.GetScenarioFlag(option.FlagName));

    /// <summary>Whether it depends on the story so far if an option is open. One that is for sale is open to whoever pays, and stays so for them.</summary>
    public static bool HasCondition(ChoiceCommand option) => option.FlagName.Length > 0
        && !MustBeBought(option)
        && !MasterDataManager.IsPurchasedProduct(GameManager.Instance.CurrentEpisodeId, option.ProductKey);

    public static bool MustBeBought(ChoiceCommand option) => FindOffer(option) is not null;

    /// <summary>What has to be bought for an option; none for one that is free, or was bought before.</summary>
    public static LocalProductData? FindOffer(ChoiceCommand option) =>
        FindProduct(option) is { } product && UserDataManager.Instance.HasToBuy(product) ? product : null;

    /// <summary>Whether the player has what the option costs.</summary>
    public static bool CanPay(ChoiceCommand option) => FindOffer(option) is not { } product || UserDataManager.Instance.UserStatus.CanPay(product);

    /// <summary>Whether there is an option that the player can take and pay for now.</summary>
    /// <param name="choice">The choice.</param>
    /// <param name="taken">Where the options lead that were taken before.</param>
    public static bool CanPayForAny(ChoiceStartCommand choice, List<int> taken) =>
        choice.Options.Exists(option => CanTake(option, taken) && CanPay(option));

    /// <summary>Tells why an option cannot be taken that somebody had to pay for. Where the server refused, the player knows already.</summary>
    public static void TellRefusal(ChoiceCommand option, bool isUpToPartner)
    {
        if (isUpToPartner)
            AnnounceNotice.Show(string.Format(MasterDataManager.I18N("CHOICE_NOT_PAID"), PartnerName.AtStart));
        else if (!CanPay(option))
            AnnounceNotice.Show(MasterDataManager.I18N("CHOICE_TOO_DEAR"));
    }

    /// <summary>
    /// Says whether the player can have the option now. Whoever has too little is led to the shop, and while nobody knows the price the
    /// player hears why.
    /// </summary>
    public static bool Prepare(ChoiceCommand option)
    {
        if (ApiManager.HasUnknownPrice(option.ProductKey, FindProduct(option)))
            return false;

        return FindOffer(option) is not { } product || ModalAssetShop.Require(product.IsForRubies, product.Price);
    }

    /// <summary>
    /// Says whether the player has the option: it is free, was bought before, or is bought now. It stays bought when the choice comes again.
    /// </summary>
    public static IEnumerator Pay(ChoiceCommand option, Action<bool> onPaid)
    {
        if (FindOffer(option) is not { } product)
        {
            ServerLogContext.IsPremium = FindProduct(option) is null ? "0" : "1";
            onPaid(true);
            yield break;
        }

        ServerLogContext.UseSituation = ServerLogContext.UseKind.PremiumChoices;
        ServerAnswer bought = ApiManager.Instance.RequestLocalPurchase(GameManager.Instance.GroupScenarioIdentity, product, 1);
        yield return GlobalSceneManager.Busily(bought, hideOtherModals: false);
        if (bought.IsAccepted)
        {
            ServerLogContext.IsPremium = "1";
            ServerLogContext.PlayerTicketUse += product.Tickets;
            ServerLogContext.PlayerRubyUse += product.Rubies;
        }

        onPaid(bought.IsAccepted);
    }

    private static LocalProductData? FindProduct(ChoiceCommand option) =>
        MasterDataManager.GetLocalProduct(GameManager.Instance.CurrentEpisodeId, option.ProductKey);
}
