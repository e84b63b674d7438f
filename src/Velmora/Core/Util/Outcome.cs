using Velmora.Engine.Tasks;

namespace Velmora.Core.Util;

/// <summary>Lets a task wait for something that ends in one of two calls.</summary>
public sealed class Outcome : IAsyncOperation
{
    private bool? result;

    public bool IsDone => result is not null;

    public bool IsSuccess => result is true;

    /// <summary>The first of the two calls counts.</summary>
    public void Succeed() => result ??= true;

    public void Fail() => result ??= false;
}
