namespace Velmora.Debug.Settings;

/// <summary>Marks an object of a scene that no game keeps: it goes as soon as it is there.</summary>
public sealed class GlobalDebugUI : SingletonComponent<GlobalDebugUI>
{
    protected override void OnWake() => SceneObject.Destroy();
}
