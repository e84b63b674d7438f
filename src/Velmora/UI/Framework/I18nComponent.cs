using Velmora.Data.Master;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.TextFields;

namespace Velmora.UI.Framework;

/// <summary>
/// Turns a template into the player's language when it starts: labels that hold a key get its text, and pictures that the build
/// has for this language take the place of the usual ones. A text that is no key stays.
/// </summary>
public sealed class I18nComponent : Component
{
    /// <summary>What a language's own pictures have taken the place of.</summary>
    private static readonly Dictionary<Sprite, Sprite> UsualPictures = [];

    private List<(Label Label, string Key)>? texts;

    static I18nComponent() => GameLoop.Resetting += UsualPictures.Clear;

    public enum TargetType
    {
        ATTACHED_COMPONENT_ONLY = 0,
        WITH_CHILDREN = 1,
    }

    /// <summary>Whose texts are translated; pictures always are, down to the last.</summary>
    public TargetType Type { get; set; } = TargetType.WITH_CHILDREN;

    /// <summary>Lets all that shows speak the language that was chosen meanwhile, and pages that were closed when they open again.</summary>
    public static void TranslateAll()
    {
        TemplateManager.ConfigureTemplates(MasterDataManager.LanguageCode);
        Scenes.Loaded
            .SelectMany(scene => scene.Roots)
            .SelectMany(root => root.GetComponentsBelow<I18nComponent>(includeInactive: true))
            .ForEach(part => part.Load());
    }

    /// <summary>Translates everything again, from the keys that the texts held at first.</summary>
    public void Load()
    {
        texts ??= [.. FindLabels().Select(label => (label, label.Text))];
        foreach ((Label label, string key) in texts)
        {
            if (!label.IsDestroyed)
                label.Text = MasterDataManager.I18N(key);
        }

        string language = MasterDataManager.LanguageCode;
        foreach (Image image in SceneObject.GetComponentsBelow<Image>(includeInactive: true))
        {
            if (image.Sprite is { } shown)
                image.Sprite = FindPicture(UsualPictures.GetValueOrDefault(shown, shown), language);
        }
    }

    protected override void OnStart() => Load();

    /// <summary>The picture that the language has in place of a usual one, or that one.</summary>
    private static Sprite FindPicture(Sprite usual, string language)
    {
        if (TemplateManager.FindLocalized(usual.Name, language) is not { } path || Resources.Load<Sprite>(path) is not { } own)
            return usual;

        UsualPictures[own] = usual;
        return own;
    }

    /// <summary>What a player has chosen or typed is no key: the caption of a drop-down and the text of a field stay.</summary>
    private IEnumerable<Label> FindLabels()
    {
        if (Type is TargetType.ATTACHED_COMPONENT_ONLY)
            return SceneObject.GetComponents<Label>();

        Label?[] typed = [.. SceneObject.GetComponentsBelow<InputField>(includeInactive: true).Select(field => field.TextLabel)];
        return SceneObject.GetComponentsBelow<Label>(includeInactive: true)
            .Where(label => label.SceneObject.Parent?.GetComponent<Dropdown>() is null && !typed.Contains(label));
    }
}
