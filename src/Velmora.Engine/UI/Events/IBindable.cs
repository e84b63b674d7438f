namespace Velmora.Engine.UI.Events;

/// <summary>What templates and clones need of an event, whatever value it has.</summary>
internal interface IBindable
{
    /// <summary>The bindings that a template made.</summary>
    IEnumerable<MethodCall> Calls { get; }

    void Bind(MethodCall call);
}
