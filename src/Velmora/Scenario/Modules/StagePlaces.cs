namespace Velmora.Scenario.Modules;

/// <summary>Where all was put last that the script has put on stage, whichever module it belongs to.</summary>
public sealed class StagePlaces : SceneStateManager.ModuleState
{
    /// <summary>Who is gone is still listed, for whoever takes their place.</summary>
    public Dictionary<string, Characters.CharacterModule.Placement> places = [];

    public string GetKey() => "places";
}
