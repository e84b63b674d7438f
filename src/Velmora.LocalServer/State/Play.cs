namespace Velmora.LocalServer.State;

/// <summary>One story as one player, or one pair of players, goes through it.</summary>
internal sealed record Play(int Id, int Story, int First, int Second, string EndFlags)
{
    public bool IsForTwo => Second != 0;

    public IEnumerable<int> Accounts => IsForTwo ? [First, Second] : [First];
}
