using Velmora.Data.User;

namespace Velmora.Shop;

/// <summary>Lets the amount on the same object follow what the player has of rubies or tickets.</summary>
public sealed class AssetInfo : Component
{
    private int? shown;

    public bool IsRuby { get; set; } = true;

    private FrameAssetNumber Amount => SceneObject.GetComponent<FrameAssetNumber>()
        ?? throw new InvalidOperationException($"{this} needs an amount to fill.");

    protected override void OnStart() => Amount.SetRubyFlag(IsRuby);

    protected override void OnFrame()
    {
        UserStatus? status = UserDataManager.FindInstance()?.UserStatus;
        int owned = (IsRuby ? status?.Ruby : status?.Ticket) ?? 0;
        if (owned != shown)
            Amount.SetAssetNum(owned);

        shown = owned;
    }
}
