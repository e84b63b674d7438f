namespace Velmora.Data.Master;

/// <summary>A story as the server lists it.</summary>
public sealed class PlovraMasterData
{
    public int PlovraId { get; set; }

    public string PackageName { get; set; } = "";

    /// <summary>The edition of the package. Another one may count its commands anew.</summary>
    public int Serial { get; set; } = 1;
}
