using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;

namespace Velmora.UI.Framework;

/// <summary>
/// A unit of the interface: a window, dialog, bar or banner, or a part of one. The first object of its template carries it.
/// <see cref="HXUIManager.InitialiseUI"/> opens it: <see cref="Initialize"/>, <see cref="Open"/>, <see cref="Init"/>, and one
/// frame later <see cref="ExecuteAfterOneFrame"/>. It may be opened again after it was hidden.
/// </summary>
public abstract class HXUIBase : Component
{
    private UIParameters? parameters;
    private Action<UIParameters>? onResult;
    private Action? onHidden;
    private SceneObject[]? elements;

    /// <summary>What lies between a dialog in front and all that is behind it.</summary>
    public enum OverlayMode
    {
        NONE = 0,
        GRAY = 1,
        BLUR = 2,
        GRAY_BLUR = 3,
    }

    public OverlayMode OverlayType { get; set; } = OverlayMode.GRAY;

    /// <summary>The place among the open units of the same kind; the highest is in front.</summary>
    [Transient]
    public int Order { get; internal set; }

    /// <summary>
    /// Something else lies in front of the unit: it is neither seen nor pressed, but goes on, since nobody knows for how long. One that
    /// is inactive would lose its tasks.
    /// </summary>
    [Transient]
    public bool IsCovered
    {
        get => SceneObject.GetComponent<CanvasGroup>() is { IsCovered: true };
        internal set
        {
            if (value == IsCovered)
                return;

            SceneObject.GetOrAddComponent<CanvasGroup>().IsCovered = value;
            if (value)
                OnCovered();
        }
    }

    public bool IsInSight => !IsDestroyed && SceneObject.IsActive && !IsCovered;

    /// <summary>What the unit was opened with. Later changes by the opener show here.</summary>
    public ReadOnlyDictionary<string, object?> Data => new(parameters);

    /// <summary>The unit's object and all below it, as they were when this was first asked for.</summary>
    public IReadOnlyList<SceneObject> Elements => elements ??= [.. Walk(SceneObject)];

    /// <summary>Takes the unit out of the table of whoever keeps it.</summary>
    internal Action? LeaveTable { get; set; }

    /// <summary>Takes over what the unit is opened with, and who hears of its end.</summary>
    public virtual void Initialize(UIParameters? parameters, Action<UIParameters>? onResult)
    {
        this.parameters = parameters;
        this.onResult = onResult;
    }

    public virtual void Open() => SceneObject.IsActive = true;

    /// <summary>Fills the unit, once it is open.</summary>
    public virtual void Init()
    {
    }

    /// <summary>Once after each opening, when all parts of the unit have started.</summary>
    public virtual void ExecuteAfterOneFrame()
    {
    }

    /// <summary>Finds the parts of the unit by their names. Units that have use for it call it themselves.</summary>
    public virtual void Remap()
    {
    }

    /// <summary>A dialog has arrived: its opening effect is over.</summary>
    public virtual void OnOpen()
    {
    }

    /// <summary>Something else came up in front.</summary>
    public virtual void OnCovered()
    {
    }

    /// <summary>What lay in front went away.</summary>
    public virtual void Resume()
    {
    }

    public virtual void Hide() => HideImmediately();

    public virtual void Hide(Action? onHidden)
    {
        this.onHidden = onHidden;
        Hide();
    }

    /// <summary>Closes the unit without any effect.</summary>
    public virtual void HideImmediately()
    {
        SceneObject.IsActive = false;
        OnFinal();
    }

    /// <summary>The end of an opening: first whoever opened the unit hears of it, then whoever hid it.</summary>
    public virtual void OnFinal()
    {
        LeaveTable?.Invoke();
        onResult?.Invoke(parameters ?? []);
        onHidden?.Invoke();
    }

    /// <summary>
    /// Lets every button named "Btn" + operation call that operation of this unit. With a listener all buttons call that instead.
    /// </summary>
    public void GenericBtnsMap(Action<Button>? listener = null)
    {
        foreach (Button button in GetElements<Button>())
        {
            if (listener is not null)
                button.Click.Add(() => listener(button));
            else if (OperationOf(button, "Btn") is { } operation)
                button.Click.Add(() => CallLater(operation));
        }
    }

    /// <summary>The same for toggles named "Tog" + operation, which is public and gets the new state at once.</summary>
    public void GenericTogBtnsMap(Action<bool>? listener = null)
    {
        foreach (Toggle toggle in GetElements<Toggle>())
        {
            if (listener is not null)
                toggle.Changed.Add(listener);
            else if (OperationOf(toggle, "Tog") is { } operation)
                toggle.Changed.Add(isOn => this.InvokeDelayed(operation, 0, isOn));
        }
    }

    /// <summary>The component on the first element of exactly this name, if that one has it.</summary>
    public T? GetElement<T>(string name)
        where T : Component =>
        Elements.FirstOrDefault(element => element.Name == name)?.GetComponent<T>();

    /// <summary>The components of a type, one of each element that has any.</summary>
    public List<T> GetElements<T>()
        where T : Component => [.. Elements.Select(element => element.GetComponent<T>()).OfType<T>()];

    /// <summary>A value that the unit was opened with; the default when it is missing or none.</summary>
    protected T? GetParameter<T>(string name) => Data.GetValueOrDefault(name) is { } value ? (T)value : default;

    /// <summary>Whoever opened the unit hears nothing of its end.</summary>
    protected void ClearCallback() => onResult = null;

    private static IEnumerable<SceneObject> Walk(SceneObject root) => root.Children.SelectMany(Walk).Prepend(root);

    private static string? OperationOf(Component control, string prefix) =>
        control.Name.StartsWith(prefix, StringComparison.Ordinal) && control.Name.Length > prefix.Length ? control.Name[prefix.Length..] : null;
}
