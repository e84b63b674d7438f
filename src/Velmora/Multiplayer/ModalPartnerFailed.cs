using Velmora.Data.Master;
using Velmora.Minigames;
using Velmora.UI.Framework;

namespace Velmora.Multiplayer;

/// <summary>Tells for two seconds that the partner has failed, and leaves by itself.</summary>
public sealed class ModalPartnerFailed : HXUIModal
{
    private const float Seconds = 2;

    public CryptoTimeIsUpItem? Banner { get; set; }

    public override void Init() => Banner!.Open(Seconds, PartnerName.Fill(MasterDataManager.I18N("PARTNER_FAILED")), Hide);
}
