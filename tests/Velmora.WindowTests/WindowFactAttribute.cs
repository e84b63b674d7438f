namespace Velmora.WindowTests;

/// <summary>A test on the real window. Where that cannot be opened it is skipped, and says why.</summary>
public sealed class WindowFactAttribute : FactAttribute
{
    public WindowFactAttribute() => Skip = WindowTest.Problem;
}
