using System.Text;
using Velmora.Data.Master;
using Velmora.Data.Master.Languages;
using Velmora.Data.User;
using Velmora.Stage;

namespace Velmora.Episodes;

// What stands in the story's texts for something else.
public sealed partial class GameManager
{
    private const string NameTag = "[name:";

    /// <summary>Fills in everything that a text leaves open.</summary>
    public static string ReplaceTextTags(string text)
    {
        foreach ((string tag, string value) in CanvasManager.SwapTextTags)
            text = text.Replace(tag, value, StringComparison.Ordinal);

        return ReplacePlayerName(text);
    }

    /// <summary>Puts the players' names in place of "[name:character]". A name is text, whatever it holds.</summary>
    public static string ReplacePlayerName(string text)
    {
        int tag = text.IndexOf(NameTag, StringComparison.Ordinal);
        if (tag < 0)
            return text;

        var result = new StringBuilder();
        int done = 0;
        for (; tag >= 0; tag = text.IndexOf(NameTag, done, StringComparison.Ordinal))
        {
            int end = text.IndexOf(']', tag);
            if (end < 0)
                break;

            result.Append(text, done, tag - done).Append(NameOf(text[(tag + NameTag.Length)..end]).Replace('<', '＜'));
            done = end + 1;
        }

        return result.Append(text, done, text.Length - done).ToString();
    }

    /// <summary>The outfit that a player chose for the character; empty when no player has it.</summary>
    public static string OverridePlayerSytle(string resourceID) =>
        FindInstance()?.GroupScenarioPlayerSaveDataDict.GetValueOrDefault(resourceID)?.GetLook() ?? "";

    private static string NameOf(string characterId)
    {
        if (FindInstance() is not { } game)
            return "";

        if (game.GroupScenarioPlayerSaveDataDict.TryGetValue(characterId, out UserScenarioSaveDataIndividual? player))
            return player.CharaName ?? "";

        if (!game.IsSolo)
            return "";

        // Where the settings were lost, the story's save still knows the name. Until the player has chosen one, that of the story holds;
        // a script that an author sees by itself has only its own word for the character.
        UserLocalData? settings = UserDataManager.FindInstance()?.UserLocal;
        string name = settings is { DefaultName.Length: > 0 } ? settings.DefaultName : game.PlayerName;
        if (name.Length == 0)
            return (game.Engine?.Manifest ?? game.previewed)?.Characters?.Find(character => character.Id == characterId)?.Name ?? characterId;

        return settings is { HasOwnName: true } ? name : Spell(name);
    }

    /// <summary>Whoever kept the proposed name is called by it in every language, in the letters of that.</summary>
    private static string Spell(string name) =>
        Array.Find(
            ["DEFAULT_FEMALE_NAME", "DEFAULT_MALE_NAME"],
            proposal => OwnTexts.Languages.Any(language => OwnTexts.Find(proposal, language.IsoName) == name)) is { } kept
            ? MasterDataManager.I18N(kept)
            : name;
}
