using Velmora.Data.Master;
using Velmora.Server.Answers;

namespace Velmora.UI.Endings;

public static class EndingPrice
{
    /// <summary>Names what the way to an ending costs, and the ending with it unless it is open; empty when that is nothing.</summary>
    public static string Tell(EndingListResponse.Ending ending, bool isOpen) => ending.OpenRubyNum switch
    {
        _ when isOpen => MasterDataManager.I18N("ENDING_COSTS_TICKET"),
        <= 0 => "",
        1 => MasterDataManager.I18N("ENDING_COSTS_RUBY"),
        var rubies => string.Format(MasterDataManager.I18N("ENDING_COSTS_RUBIES"), rubies),
    };
}
