namespace Velmora.WindowTests;

/// <summary>A table of tests on the real window, as <see cref="WindowFactAttribute"/> is one.</summary>
public sealed class WindowTheoryAttribute : TheoryAttribute
{
    public WindowTheoryAttribute() => Skip = WindowTest.Problem;
}
