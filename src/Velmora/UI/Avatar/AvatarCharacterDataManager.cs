using Velmora.Data.Stories;
using Velmora.Engine.Drawing;
using Velmora.UI.Game;

namespace Velmora.UI.Avatar;

/// <summary>
/// The characters of a story that players can be, in the order in which they are offered. The story's package has their words in its
/// manifest and a picture <c>figures/CHARACTER/style_0.png</c> of each look. A character without pictures is nobody's to choose.
/// </summary>
public sealed class AvatarCharacterDataManager(IReadOnlyList<AvatarCharacterData> avatars)
{
    /// <summary>Two players know a character by its place in this list.</summary>
    public IReadOnlyList<AvatarCharacterData> AvatarDatas { get; } = avatars;

    public static AvatarCharacterDataManager Load(ScenarioManifest? story) => new(
    [
        .. (story?.Characters ?? [])
            .Where(character => character.Id is { Length: > 0 })
            .OrderBy(character => character.AvatarIndex)
            .Select(Load)
            .Where(character => character.SpriteStyles.Count > 0),
    ]);

    /// <summary>The picture of a character in one of its looks; none for what isn't there, which a partner may well name.</summary>
    public Sprite? GetStylePicture(int avatarIndex, int looksID) =>
        AvatarDatas.ElementAtOrDefault(avatarIndex)?.SpriteStyles.ElementAtOrDefault(looksID);

    /// <summary>What scripts and the server call a look.</summary>
    public static string NameOfLook(int looksID) => $"style_{looksID}";

    private static AvatarCharacterData Load(ManifestCharacter character) => new()
    {
        CharacterID = character.Id!,
        Label = character.Name ?? character.Id!,
        Description = character.About ?? "",
        GenderIdentities = character.Gender switch
        {
            "woman" => GenderIdentity.Female,
            "man" => GenderIdentity.Male,
            _ => GenderIdentity.Unknow,
        },
        SpriteStyles = [.. FindLooks(character.Id!)],
    };

    private static IEnumerable<Sprite> FindLooks(string character)
    {
        for (int look = 0; ; look++)
        {
            string picture = $"{GameManager.FigurePictures}{character}/{NameOfLook(look)}.png";
            if (!StoryPicture.Has(picture) || StoryPicture.Load(picture) is not { } sprite)
                yield break;

            yield return sprite;
        }
    }
}
