using Velmora.Core;
using Velmora.Core.Constants;
using Velmora.Data.User;
using Velmora.Engine;

namespace Velmora.Stage;

/// <summary>The stage on which the story is shown. It has no objects yet.</summary>
public sealed class CanvasManager : SingletonComponent<CanvasManager>
{
    static CanvasManager() => GameLoop.Resetting += SwapTextTags.Clear;

    /// <summary>Texts that stand for something else in the story's lines.</summary>
    public static OrderedDictionary<string, string> SwapTextTags { get; } = new(StringComparer.Ordinal);

    /// <summary>Fills the tags that tell of the last dial lock.</summary>
    public static void SetTextTag(UserSaveData? save)
    {
        if (save is null)
            return;

        string character = save.CryptographInputCharacter;
        SwapTextTags[ScenarioFlagConstants.CryptographInputCharacterTag] = character.Length == 0 ? "" : $"[name:{character}]";
        SwapTextTags[ScenarioFlagConstants.CryptographInputDataTag] = save.CryptographInputData;
    }

    /// <summary>Brings everything that moves to its end.</summary>
    public static void FinishAnimations()
    {
    }

    /// <summary>Builds what has changed.</summary>
    public static void ApplyLoad()
    {
    }

    /// <summary>The name of the topmost object under the pointer.</summary>
    public static string? HitTest() => null;
}
