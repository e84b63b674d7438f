using System.Collections;
using Velmora.Engine.Tasks;

namespace Velmora.Server;

/// <summary>What becomes of a request. A frame task waits for it with <c>yield return</c>.</summary>
public class ServerAnswer : IAsyncOperation
{
    private bool? isAccepted;

    public bool IsDone => isAccepted is not null;

    public bool IsAccepted => isAccepted is true;

    /// <summary>True when the player has closed a message about the failure.</summary>
    public bool IsPlayerTold { get; private set; }

    /// <summary>The first of the two ends counts.</summary>
    internal void Accept() => isAccepted ??= true;

    internal void Refuse(bool isPlayerTold = false)
    {
        if (IsDone)
            return;

        isAccepted = false;
        IsPlayerTold = isPlayerTold;
    }

    /// <summary>Runs what finds the answer. Where that breaks off or says nothing, the request has failed: each one ends.</summary>
    internal IEnumerator EndWith(IEnumerator steps)
    {
        try
        {
            yield return steps;
        }
        finally
        {
            Refuse();
        }
    }

    /// <summary>Ends as another request did.</summary>
    internal void EndAs(ServerAnswer other)
    {
        if (other.IsAccepted)
            Accept();
        else
            Refuse(other.IsPlayerTold);
    }
}

/// <summary>The answer to a request that brings something.</summary>
public sealed class ServerAnswer<T> : ServerAnswer
{
    /// <summary>What it has brought; nothing before its end.</summary>
    public T? Value { get; private set; }

    internal void Accept(T value)
    {
        if (!IsDone)
            Value = value;

        Accept();
    }

    internal void Refuse(T value)
    {
        if (!IsDone)
            Value = value;

        Refuse();
    }
}
