namespace Velmora.Engine.Tasks;

/// <summary>Work that goes on elsewhere; a task that yields it is asked again each frame until it is done.</summary>
public interface IAsyncOperation
{
    bool IsDone { get; }
}
