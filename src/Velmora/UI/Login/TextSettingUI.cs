using Velmora.Data.Master;
using Velmora.Engine.UI;

namespace Velmora.UI.Login;

/// <summary>Writes the texts of a description with up to four slides and a button to begin. What a template lacks is left out.</summary>
public sealed class TextSettingUI : Component
{
    private const int Slides = 4;

    protected override void OnStart()
    {
        for (int i = 0; i < Slides; i++)
        {
            string slide = $"SafeArea/Middle/Scroll View/Viewport/Content/Image0{i}";
            SetTextAtPath(slide, "Text00", $"KVS02_P0{i + 1}_TITLE");
            SetTextAtPath(slide, "Text01", $"KVS02_P0{i + 1}_DETAIL");
        }

        SetTextAtPath("SafeArea/Lower/StartButton", "label", "COMMON_START_BUTTON");
    }

    private void SetTextAtPath(string path, string name, string key) => SceneObject.FindPath(path)?
        .GetComponentsBelow<Label>(includeInactive: true)
        .FirstOrDefault(label => label.Name == name)
        .SetText(MasterDataManager.I18N(key));
}
