namespace Velmora.Debug;

/// <summary>The game's end of a link to the authoring tool. This build has no such link, so no story is ever played for one.</summary>
public static class EditorInteractManager
{
    /// <summary>The tool controls the game: stories neither save nor lead on.</summary>
    public static bool IsInEditorMode => false;

    /// <summary>The tool shows a single picture of a story: buttons don't react.</summary>
    public static bool IsInPreviewMode => false;

    public static bool ShiftButton => Input.IsKeyDown(Key.LeftShift) || Input.IsKeyDown(Key.RightShift);

    public static bool CtrlButton => Input.IsKeyDown(Key.LeftControl) || Input.IsKeyDown(Key.RightControl);

    /// <summary>True for a name with question marks behind it, which asks for the resource to be loaded anew; they are cut off.</summary>
    public static bool ShouldReload(ref string name)
    {
        if (!name.EndsWith('?'))
            return false;

        name = name.TrimEnd('?');
        return true;
    }
}
