using Velmora.Data.Resources;
using Velmora.Data.Stories;
using Velmora.Data.User;
using Velmora.LocalServer.Stories;
using Velmora.Server;
using Velmora.Stage;

namespace Velmora.Episodes;

// What an author looks at, in the place of the chosen story.
public sealed partial class GameManager
{
    /// <summary>The story whose place a preview has taken, which play of it that was, and who the player was there.</summary>
    private (string Package, bool IsSolo, GroupScenarioIdentity? Play, UserScenarioSaveDataIndividual? Player)? putAside;

    /// <summary>The story that an author looks at, where no package of it is played.</summary>
    private ScenarioManifest? previewed;

    /// <summary>What is played next takes the place of the chosen story, to which the player comes back at the title.</summary>
    public void PutStoryAside() =>
        putAside ??= (PackageName, IsSolo, GroupScenarioIdentity, UserDataManager.FindInstance()?.UserScenarioSaveDataIndividual);

    /// <summary>
    /// Lets an author look at a story for two alone, as the player of its first character. Both are called as the story calls them.
    /// </summary>
    public void SetupStandIns(ScenarioManifest? story)
    {
        previewed = story;
        GroupScenarioPlayerSaveDataDict.Clear();
        CanvasManager.SwapLocationObjectIdList = [];
        if (story is null || !IsForTwo(story))
            return;

        foreach (ManifestCharacter character in (story.Characters ?? []).OrderBy(character => character.AvatarIndex))
        {
            GroupScenarioPlayerSaveDataDict[character.Id ?? ""] = new()
            {
                CharaName = character.Name,
                Resource = new(character.Id, "style_0"),
            };
        }

        UserDataManager.FindInstance()?.UserScenarioSaveDataIndividual = GroupScenarioPlayerSaveDataDict.Values.FirstOrDefault();
    }

    private static bool IsForTwo(ScenarioManifest story)
    {
        try
        {
            return StoryData.Read(StoryFiles.PackageFolder, story.Package ?? "").IsForTwo;
        }
        catch (InvalidDataException mistake)
        {
            Log.Mistake(mistake.Message);
            return false;
        }
    }

    private void BeginPreviewAgain()
    {
        UserSaveData save = LoadedSaveData!;
        ForgetPlace(save);
        if (loneScript is { } script)
            StartWithScript(script.Text, script.Stage, commandID: 1, save.SaveSlot, script.Story);
        else
            StartWithManifest(Engine!.Manifest!, slot: save.SaveSlot);
    }

    private void ComeBackToStory()
    {
        if (putAside is not { } story)
            return;

        putAside = null;
        SetPackageName(story.Package, story.IsSolo);
        GroupScenarioIdentity = story.Play;
        UserDataManager.FindInstance()?.UserScenarioSaveDataIndividual = story.Player;
    }
}
