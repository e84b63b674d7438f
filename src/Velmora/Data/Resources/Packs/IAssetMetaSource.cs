namespace Velmora.Data.Resources.Packs;

/// <summary>Remembers the meta of the packed resources that it loaded.</summary>
public interface IAssetMetaSource
{
    AssetMeta? GetAssetMeta(string name);
}
