namespace Velmora.LocalServer.State;

/// <summary>One story as one player, or one pair of players, goes through it.</summary>
internal sealed record Play(int Id, int Story, int First, int Second, string EndFlags)
{
    /// <summary>The account beside the given one; 0 in solo play.</summary>
    public int PartnerOf(int account) => account == First ? Second : First;

    public IEnumerable<int> Accounts => Second == 0 ? [First] : [First, Second];
}
