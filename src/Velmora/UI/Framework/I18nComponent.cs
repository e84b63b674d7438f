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
    private List<(Label Label, string Key)>? texts;

    public enum TargetType
    {
        ATTACHED_COMPONENT_ONLY = 0,
        WITH_CHILDREN = 1,
    }

    /// <summary>Whose texts are translated; pictures always are, down to the last.</summary>
    public TargetType Type { get; set; } = TargetType.WITH_CHILDREN;

    /// <summary>Lets everything that shows speak the language that was chosen meanwhile.</summary>
    public static void TranslateAll() => Scenes.FindAll<I18nComponent>().ForEach(part => part.Load());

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
            if (image.Sprite is { } usual
                && TemplateManager.FindLocalized(usual.Name, language) is { } path
                && Resources.Load<Sprite>(path) is { } own)
                image.Sprite = own;
        }
    }

    protected override void OnStart() => Load();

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
