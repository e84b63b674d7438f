namespace Velmora.UI.Title;

/// <summary>Shows its object around one story only: what was drawn for that says something wrong of any other.</summary>
public sealed class ForStory : Component
{
    public string Package { get; set; } = "";

    /// <summary>Turns it round: the object is what all other stories have in its place.</summary>
    public bool IsForOthers { get; set; }

    protected override void OnStart()
    {
        if (AppUtility.GetPackageName() == Package == IsForOthers)
            SceneObject.IsActive = false;
    }
}
