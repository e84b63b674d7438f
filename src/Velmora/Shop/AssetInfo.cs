using Velmora.Core.Util;
using Velmora.Data.User;
using Velmora.Engine.Objects;
using Velmora.Engine.UI;

namespace Velmora.Shop;

/// <summary>Shows how many rubies or tickets the player has.</summary>
public sealed class AssetInfo : Component
{
    public SceneObject? AssetIconRuby { get; set; }

    public SceneObject? AssetIconTicket { get; set; }

    public Label? TextAssetNum { get; set; }

    public bool IsRuby { get; set; } = true;

    public void SetRubyFlag(bool isRuby)
    {
        IsRuby = isRuby;
        AssetIconRuby!.IsActive = isRuby;
        AssetIconTicket!.IsActive = !isRuby;
        UpdateParam();
    }

    public void UpdateParam()
    {
        UserStatus? status = UserDataManager.FindInstance()?.UserStatus;
        TextAssetNum.SetText($"{(IsRuby ? status?.Ruby : status?.Ticket) ?? 0}");
    }

    protected override void OnStart() => SetRubyFlag(IsRuby);

    protected override void OnFrame() => UpdateParam();
}
